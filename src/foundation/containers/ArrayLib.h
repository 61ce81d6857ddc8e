/*
 * Offers searching, cutting, joining and reshaping of vectors and of grids made of them. Functions
 * that take a vector by value change that copy and return it, so a caller who moves its own in
 * saves the copy, and one who drops the result has changed nothing. The private helpers turn an
 * index or counter into an iterator without checking it, so ranges are the caller's duty wherever
 * a function has no test of its own. Searches are linear, which makes comparisons of two arrays
 * costly when both are long.
 */
#pragma once

#include <algorithm>
#include <concepts>
#include <cstddef>
#include <cstdint>
#include <numeric>
#include <type_traits>
#include <utility>
#include <vector>

// Operations on plain arrays, which give a new one. Those that take a counter work in place: it tells how
// many items at the front are alive; what lies behind them is never searched.
struct ArrayLib {
  // Keeps the item from taking part in the deduction of T, so the array alone decides it: a vector
  // of float accepts a plain 1.
  template <class T>
  using Item = std::type_identity_t<T>;
  template <class T>
  using Grid = std::vector<std::vector<T>>;

  template <class T>
  static std::vector<T> Add(std::vector<T> array, Item<T> element) {
    array.push_back(std::move(element));
    return array;
  }
  template <class T>
  static std::vector<T> AddCapacity(std::vector<T> array, size_t capacity) {
    // Adds real items with default values, so the size grows and not just the reserved memory.
    array.resize(array.size() + capacity);
    return array;
  }
  // In place; the destination grows as far as needed.
  template <class T>
  static void CopyTo(std::vector<T>& destinationArray, const std::vector<T>& arrayToBeCopied,
                     size_t destinationArrayStartCopyIndex) {
    // Four items copied to index 2 need a size of 6. If the start lies behind the old end, the gap
    // is filled with default items.
    size_t end = destinationArrayStartCopyIndex + arrayToBeCopied.size();
    if (destinationArray.size() < end) destinationArray.resize(end);
    std::copy(arrayToBeCopied.begin(), arrayToBeCopied.end(),
              _At(destinationArray, destinationArrayStartCopyIndex));
  }
  template <class T>
  static std::vector<T> Extract(const std::vector<T>& array, size_t fromPos, size_t maxExtractLength) {
    // This test must come first, as the subtraction below is unsigned and would wrap. With 5
    // items, start 3 and a maximum of 10, the 2 remaining ones are returned.
    if (fromPos >= array.size()) return {};
    return {_At(array, fromPos), _At(array, fromPos + std::min(maxExtractLength, array.size() - fromPos))};
  }
  template <class T>
  static std::vector<T> Insert(std::vector<T> array, Item<T> item, size_t index) {
    // The index may equal the size, which appends.
    array.insert(_At(array, index), std::move(item));
    return array;
  }
  // In place: the last item drops out.
  template <class T>
  static void InsertAndRemoveLast(std::vector<T>& array, Item<T> item, size_t index) {
    // Inserting 9 at index 1 turns 1, 2, 3, 4 into 1, 9, 2, 3. The move runs from the back so that
    // no item is overwritten before it has moved on. The index must be below the size, so the
    // array can't be empty.
    std::move_backward(_At(array, index), array.end() - 1, array.end());
    array[index] = std::move(item);
  }
  template <class T>
  static std::vector<T> Merge(std::vector<T> array1, const std::vector<T>& array2) {
    array1.insert(array1.end(), array2.begin(), array2.end());
    return array1;
  }

  // Only the first of equal items goes.
  template <class T>
  static std::vector<T> Remove(std::vector<T> array, const Item<T>& element) {
    auto found = std::find(array.begin(), array.end(), element);
    if (found != array.end()) array.erase(found);
    return array;
  }
  // The last live item takes its place.
  template <class T>
  static void Remove(std::vector<T>& array, const Item<T>& element, int32_t& arrayCounter) {
    // With 5, 7, 8 alive, removing 5 leaves 8, 7 alive and 5 behind them, the counter at 2. The
    // order of the live items is not kept; without a match nothing changes.
    auto found = std::find(array.begin(), _Live(array, arrayCounter), element);
    if (found != _Live(array, arrayCounter)) std::iter_swap(found, _Live(array, --arrayCounter));
  }
  // The last of equal items goes; the last live item takes its place.
  template <class T>
  static void RemoveLast(std::vector<T>& array, int32_t& counter, const Item<T>& element) {
    // Equal means here that neither is less, so the items need only the operator <. Removing 4
    // from 4, 6, 4, 9 gives 4, 6, 9 with the counter at 3; the old 9 stays behind as a dead copy,
    // since it is copied and not swapped.
    for (auto item = _Live(array, counter); item != array.begin();)
      if (!(*--item < element) && !(element < *item)) {
        *item = *_Live(array, --counter);
        return;
      }
  }
  template <class T>
  static std::vector<T> RemoveAll(std::vector<T> array, const Item<T>& element) {
    // The copy keeps the value steady if the element refers to an item of an array that was moved
    // in, while erasing shifts the items.
    std::erase(array, T(element));
    return array;
  }
  // An index outside changes nothing.
  template <class T>
  static std::vector<T> RemoveAt(std::vector<T> array, int32_t index) {
    // A negative index becomes a huge number in the cast and so fails the same test as one past
    // the end.
    if (static_cast<size_t>(index) < array.size()) array.erase(_At(array, static_cast<size_t>(index)));
    return array;
  }
  // −1 items: all to the end.
  template <class T>
  static std::vector<T> RemoveRange(std::vector<T> array, size_t startIndex, int32_t count) {
    // Start 1 and count 2 remove the items 1 and 2; the range must lie within the array.
    size_t end = count < 0 ? array.size() : startIndex + static_cast<size_t>(count);
    array.erase(_At(array, startIndex), _At(array, end));
    return array;
  }
  template <class T>
  static std::vector<T> RemoveNull(std::vector<T> array) {
    // Drops whatever converts to false, so with numbers the zeros go.
    std::erase_if(array, [](const T& item) { return !item; });
    return array;
  }
  // The first of equal items stays.
  template <class T>
  [[nodiscard]] static std::vector<T> RemoveDuplicate(const std::vector<T>& array) {
    // Compares with == against those already kept, which needs neither sorting nor a hash and
    // preserves the order.
    std::vector<T> different;
    for (const T& item : array)
      if (!_Has(different, item)) different.push_back(item);
    return different;
  }
  // In place.
  template <class T>
  static const std::vector<T>& RemoveDuplicate(std::vector<T>& list) {
    // Without as_const the call would choose this overload again and never end. A caller with a
    // vector that is not const gets this one too, and its vector is changed.
    return list = RemoveDuplicate(std::as_const(list));
  }
  // Without what the second one holds.
  template <class T>
  static std::vector<T> Minus(std::vector<T> array1, const std::vector<T>& array2) {
    std::erase_if(array1, [&array2](const T& item) { return _Has(array2, item); });
    return array1;
  }
  template <class T>
  static std::vector<T> Substract(std::vector<T> largerArray, const std::vector<T>& smallerArray) {
    return Minus(std::move(largerArray), smallerArray);
  }

  // Whether one holds everything that is in the shorter one.
  template <class T>
  static bool Contain(const std::vector<T>& array1, const std::vector<T>& array2) {
    // Repeats don't count: 2, 2 is contained in 1, 2, 3. An empty array is contained in any other.
    const auto& [shorter, longer] =
        array1.size() <= array2.size() ? std::tie(array1, array2) : std::tie(array2, array1);
    return std::all_of(shorter.begin(), shorter.end(),
                       [&l = longer](const T& item) { return _Has(l, item); });
  }
  template <class T>
  static bool HaveMutualElement(const std::vector<T>& array1, const std::vector<T>& array2) {
    return std::any_of(array1.begin(), array1.end(), [&array2](const T& item) { return _Has(array2, item); });
  }
  template <class T>
  static bool Match(const std::vector<T>& array, const std::vector<T>& array2) {
    // Unlike Contain, this needs the same length and order.
    return array == array2;
  }

  // What lies between separators; empty pieces are left out.
  template <class T>
  static Grid<T> Split(const std::vector<T>& array, const Item<T>& splitBy) {
    Grid<T> pieces;
    // Splitting 0, 1, 2, 0, 0, 3 by 0 gives 1, 2 and 3 as two pieces. After a separator at the
    // end, start equals the end of the array; the next round then finds nothing and returns.
    for (auto start = array.begin();;) {
      auto end = std::find(start, array.end(), splitBy);
      if (start != end) pieces.emplace_back(start, end);
      if (end == array.end()) return pieces;
      start = end + 1;
    }
  }
  template <class T>
  static std::vector<T> ToArray(const Grid<T>& arrays) {
    std::vector<T> all;
    for (const auto& array : arrays) all.insert(all.end(), array.begin(), array.end());
    return all;
  }
  template <class T>
  static Grid<T> Copy(const Grid<T>& arrays) {
    return arrays;
  }
  template <class T>
  static void Init(Grid<T>& array, size_t dimension1, size_t dimension2) {
    // Earlier content is discarded, and all items get their default value.
    array.assign(dimension1, std::vector<T>(dimension2));
  }
  // With rows as long as another's.
  template <class T, class Other>
  static void Init(Grid<T>& array, const Grid<Other>& array1) {
    // Cleared before the other grid is read, so the two must not be the same one.
    array.clear();
    for (const auto& row : array1) array.emplace_back(row.size());
  }
  template <class T>
  static Grid<T> ExchangeXYDimension(const Grid<T>& array) {
    // The first row sets the number of new rows, so no row may be longer than it. The rows 1, 2, 3
    // and 4, 5, 6 become 1, 4 and 2, 5 and 3, 6.
    Grid<T> exchanged(array.empty() ? 0 : array[0].size());
    for (const auto& row : array)
      for (size_t i = 0; i < row.size(); ++i) exchanged[i].push_back(row[i]);
    return exchanged;
  }
  // Each row from its end.
  template <class T>
  static Grid<T> ReverseY(Grid<T> array) {
    for (auto& row : array) std::reverse(row.begin(), row.end());
    return array;
  }

  static int32_t Sum(const std::vector<int32_t>& array) {
    // Added as unsigned, because signed overflow is undefined; this way the sum wraps around:
    // 2147483647 plus 1 gives −2147483648.
    uint32_t sum = 0;
    for (const int32_t number : array) sum += static_cast<uint32_t>(number);
    return static_cast<int32_t>(sum);
  }
  static float Sum(const std::vector<float>& array) {
    return std::accumulate(array.begin(), array.end(), 0.0f);
  }

 private:
  template <class Array>
  static auto _At(Array& array, size_t index) {
    return array.begin() + static_cast<std::ptrdiff_t>(index);
  }
  template <class Array>
  static auto _Live(Array& array, int32_t counter) {
    // One past the last live item; the counter must lie between 0 and the size.
    return array.begin() + counter;
  }
  template <class T>
  static bool _Has(const std::vector<T>& array, const T& item) {
    return std::find(array.begin(), array.end(), item) != array.end();
  }
};
