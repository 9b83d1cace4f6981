<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="zh_CN">
<context>
    <name>MergeHdrWidget</name>
    <message><source>Start</source><translation>开始</translation></message>
    <message><source>Align</source><translation>对齐</translation></message>
    <message><source>Remove ghosts</source><translation>去除鬼影</translation></message>
    <message><source>Merge to HDR</source><translation>合成 HDR</translation></message>
    <message><source>Merging the photos ...</source><translation>正在合成照片…</translation></message>
</context>
<context>
    <name>MergeHdrImageLabelWidget</name>
    <message><source>Remove this photo</source><translation>移除这张照片</translation></message>
    <message><source>Choose the photos to merge among the thumbnails below, or drop them here. Then press Start.</source><translation>请点选下方的缩略图，或将照片拖到此处，再点击“开始”。</translation></message>
    <message><source>p</source><translation>p</translation></message>
</context>
</TS>
