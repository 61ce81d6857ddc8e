position,command,content
L,SETCHAR,4001
NULL,msg,"a, b"
,OPTION,yes
,GOTO,a
,ENDOPTION,
,LABEL,a
2,35,1
