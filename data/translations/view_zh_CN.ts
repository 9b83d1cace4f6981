<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="zh_CN">
<context>
    <name>CRenderViewWidget</name>
    <message><source>Save and Rendering ...</source><translation>正在保存图像…</translation></message>
    <message><source>Loading image ...</source><translation>正在加载图像…</translation></message>
    <message><source>Decodeing image ...</source><translation>正在解码图像…</translation></message>
    <message><source>Demasking image ...</source><translation>正在显影图像…</translation></message>
    <message><source>Convert image ...</source><translation>正在准备显示图像…</translation></message>
    <message><source>Tone Mapping ...</source><translation>正在进行色调映射…</translation></message>
    <message><source>Render Image ...</source><translation>正在渲染图像…</translation></message>
    <message><source>Noise reducing ...</source><translation>降噪中…</translation></message>
    <message><source>Enhancing image ...</source><translation>图像增强中…</translation></message>
    <message><source>Saving image ...</source><translation>正在保存图像…</translation></message>
    <message><source>Please wait ...</source><translation>请稍候…</translation></message>
    <message><source>Align image ...</source><translation>正在对齐…</translation></message>
    <message><source>Processing ...</source><translation>处理中…</translation></message>
</context>
<context>
    <name>CFXBlendWidget</name>
    <message><source>Strength</source><translation>强度</translation></message>
</context>
<context>
    <name>CPictureWindow</name>
    <message><source>Close</source><translation>关闭</translation></message>
</context>
<context>
    <name>CCompareSrcWidget</name>
    <message><source>Before and after</source><translation>前后对比</translation></message>
    <message><source>Before</source><translation>修改前</translation></message>
    <message><source>After</source><translation>修改后</translation></message>
</context>
<context>
    <name>CFullScreenWidget</name>
    <message><source>Full screen</source><translation>全屏</translation></message>
</context>
</TS>
