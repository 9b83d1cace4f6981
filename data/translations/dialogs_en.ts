<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en">
<context>
    <name>SettingsDialog</name>
    <message><source>保存文件JPG精度</source><translation>JPEG quality</translation></message>
    <message><source>处理文件精度</source><translation>Processing precision</translation></message>
    <message><source>高精度(适用于打印)</source><translation>Full size (for printing)</translation></message>
    <message><source>较高精度(推荐)</source><translation>Up to 3000 pixels (recommended)</translation></message>
    <message><source>普通精度(适用于分享图片)</source><translation>Up to 2000 pixels (for sharing)</translation></message>
    <message><source>确定</source><translation>OK</translation></message>
    <message><source>取消</source><translation>Cancel</translation></message>
</context>
<context>
    <name>ImageInfo</name>
    <message><source>图片名称:</source><translation>Name:</translation></message>
    <message><source>文件位置:</source><translation>Folder:</translation></message>
    <message><source>文件类型:</source><translation>File type:</translation></message>
    <message><source>快门速度:</source><translation>Shutter:</translation></message>
    <message><source>光圈大小:</source><translation>Aperture:</translation></message>
    <message><source>文件大小:</source><translation>File size:</translation></message>
    <message><source>相机厂商:</source><translation>Maker:</translation></message>
    <message><source>感光度:</source><translation>Sensitivity:</translation></message>
    <message><source>图片尺寸:</source><translation>Editing size:</translation></message>
    <message><source>相机型号:</source><translation>Camera:</translation></message>
    <message><source>焦距:</source><translation>Focal length:</translation></message>
</context>
<context>
    <name>AdjustmentWidget</name>
    <message><source>Original Size:</source><translation>Editing Size:</translation></message>
</context>
<context>
    <name>StartupLayout</name>
    <message><source>lower percision</source><translation>lower precision</translation></message>
</context>
</TS>
