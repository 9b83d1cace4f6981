<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="zh_CN">
<context>
    <name>CSpliceAdjustWidget</name>
    <message><source>Templates</source><translation>模板</translation></message>
    <message><source>Template %1</source><translation>模板 %1</translation></message>
    <message><source>White background</source><translation>白色背景</translation></message>
    <message><source>Black background</source><translation>黑色背景</translation></message>
    <message><source>Gray background</source><translation>灰色背景</translation></message>
    <message><source>Olive background</source><translation>橄榄色背景</translation></message>
</context>
<context>
    <name>CSpliceToolDialog</name>
    <message><source>Adjust Photo</source><translation>调整照片</translation></message>
    <message><source>Close</source><translation>关闭</translation></message>
    <message><source>Remove the photo</source><translation>移除照片</translation></message>
    <message><source>Rotate clockwise</source><translation>顺时针旋转</translation></message>
    <message><source>Rotate counter-clockwise</source><translation>逆时针旋转</translation></message>
    <message><source>Flip top to bottom</source><translation>垂直翻转</translation></message>
    <message><source>Flip left to right</source><translation>水平翻转</translation></message>
    <message><source>Zoom</source><translation>缩放</translation></message>
</context>
</TS>
