<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en">
<context>
    <name>CColorSplesh</name>
    <message><source>笔刷大小</source><translation>Brush size</translation></message>
    <message><source>画笔柔和度</source><translation>Edge hardness</translation></message>
    <message><source>画笔透明度</source><translation>Opacity</translation></message>
</context>
</TS>
