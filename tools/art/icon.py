#!/usr/bin/env python3
"""Creates the program icons for Windows and macOS from interface/icon.svg: python3 tools/art/icon.py

Needs rsvg-convert (librsvg2-bin)."""
import struct
import subprocess
from pathlib import Path

ROOT = Path(__file__).parents[2]
DRAWING = ROOT / 'src/Content/assets/art/interface/icon.svg'
DESKTOP = ROOT / 'src/Desktop'


def paint(size):
    return subprocess.run(['rsvg-convert', '-w', str(size), '-h', str(size), DRAWING], check=True, capture_output=True).stdout


def write_windows(sizes=(16, 24, 32, 48, 64, 128, 256)):
    pictures = [paint(size) for size in sizes]
    offset = 6 + 16 * len(sizes)
    head, body = struct.pack('<3H', 0, 1, len(sizes)), b''
    for size, picture in zip(sizes, pictures):
        # 256 does not fit into its byte, and is written as 0.
        head += struct.pack('<4B2H2I', size % 256, size % 256, 0, 0, 1, 32, len(picture), offset + len(body))
        body += picture
    (DESKTOP / 'icon.ico').write_bytes(head + body)


def write_mac(kinds=((b'icp4', 16), (b'icp5', 32), (b'ic07', 128), (b'ic08', 256), (b'ic09', 512), (b'ic10', 1024))):
    parts = b''.join(kind + struct.pack('>I', 8 + len(picture)) + picture for kind, picture in ((kind, paint(size)) for kind, size in kinds))
    (DESKTOP / 'icon.icns').write_bytes(b'icns' + struct.pack('>I', 8 + len(parts)) + parts)


write_windows()
write_mac()
