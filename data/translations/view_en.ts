<?xml version="1.0" encoding="utf-8"?>
<!DOCTYPE TS>
<TS version="2.1" language="en">
<context>
    <name>CRenderViewWidget</name>
    <message><source>Decodeing image ...</source><translation>Decoding image ...</translation></message>
    <message><source>Demasking image ...</source><translation>Developing image ...</translation></message>
</context>
</TS>
