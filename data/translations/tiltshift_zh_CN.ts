<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="zh_CN">
<context>
    <name>Vignette</name>
    <message><source>Mode</source><translation>模式</translation></message>
    <message><source>Aperture</source><translation>光圈</translation></message>
    <message><source>Aperture %1</source><translation>光圈 %1</translation></message>
    <message><source>Portrait</source><translation>人像</translation></message>
    <message><source>Architecture</source><translation>建筑</translation></message>
    <message><source>Landscape</source><translation>风景</translation></message>
    <message><source>Macro</source><translation>微距</translation></message>
</context>
</TS>
