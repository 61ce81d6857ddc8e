/*
 * Reads XML texts into a tree of elements and looks things up in it by name; texts that aren't
 * well formed or nest too deeply give nothing but a reason.
 */
#include <gtest/gtest.h>

#include "engine/formats/Xml.h"

using engine::XmlElement;

TEST(Xml, ReadsElementsWithTextsAndAttributes) {
  auto root = XmlElement::Read(
      "<?xml version='1.0'?><!-- a fox --><layers count='2'>"
      "<layer name='&lt;tail&gt;'> 1.5 </layer><layer><x>ねこ</x></layer><empty/></layers>");
  ASSERT_TRUE(root);
  EXPECT_EQ(root->name, "layers");
  EXPECT_EQ(root->attributes.at("count"), "2");
  ASSERT_EQ(root->children.size(), 3U);
  EXPECT_EQ(root->Child("layer")->attributes.at("name"), "<tail>");
  // Takes the first of the two layers, and the spaces around 1.5 are gone.
  EXPECT_EQ(root->TextOf("layer"), "1.5");
  EXPECT_EQ(root->children[1].TextOf("x"), "ねこ");
  EXPECT_EQ(root->TextOf("empty"), "");
  EXPECT_EQ(root->Child("none"), nullptr);
}

TEST(Xml, WhatIsNoDocumentSaysWhy) {
  std::string deep;
  // Each tag is closed, so only the depth speaks against this text.
  for (int i = 0; i < 100'000; ++i) deep += "<a>";
  for (int i = 0; i < 100'000; ++i) deep += "</a>";
  for (const std::string& text : {std::string(), std::string("text"), std::string("<a><b></a>"), deep}) {
    std::string error;
    EXPECT_FALSE(XmlElement::Read(text, &error)) << text.substr(0, 20);
    EXPECT_NE(error, "") << text.substr(0, 20);
  }
}
