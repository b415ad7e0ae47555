using System.Collections.Concurrent;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Keeps parsed drawings on disk between two starts, as serialised Skia pictures, because parsing an SVG takes a hundred times as long. A
/// cache that is damaged or comes from another version of the program is ignored and built again.
/// </summary>
/// <param name="path">The cache file. If it is null, nothing is cached.</param>
/// <param name="log">Receives a message if the file can't be written.</param>
internal sealed class PictureDiskCache(string? path, Log log)
{
    private static readonly string CacheVersion = $"{typeof(PictureDiskCache).Module.ModuleVersionId} {SkiaSharpVersion.Native}";

    private readonly Lazy<ConcurrentDictionary<string, PictureData>> entries = new(() => Read(path));
    private readonly object writeLock = new();
    private volatile bool isDirty;

    /// <param name="name">The name of the picture.</param>
    /// <param name="version">The version of its source files. An entry with another version is outdated.</param>
    public PictureData? Find(string name, long version) =>
        entries.Value.TryGetValue(name, out var found) && found.Version == version ? found : null;

    /// <summary>
    /// Caches the bounds and other data of a picture. After the next start, its file is not parsed before the picture is first drawn.
    /// </summary>
    public void Keep(string name, PictureData picture)
    {
        if (path is null) return;
        entries.Value[name] = picture;
        isDirty = true;
    }

    public void Keep(string name, PictureData picture, SKPicture shapes)
    {
        if (path is null) return;
        using var written = shapes.Serialize();
        Keep(name, picture with { Shapes = written.ToArray() });
    }

    /// <summary>
    /// Writes new entries to disk. Thread-safe. If two games save at the same time, the last file wins, which is valid too.
    /// </summary>
    public void Save()
    {
        if (path is null || !isDirty) return;
        lock (writeLock)
        {
            isDirty = false;
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                Replace(path, Write());
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                log.Info($"Could not write the picture cache {path}. The next start will take longer. {exception.Message}");
            }
        }
    }

    private static void Replace(string path, byte[] bytes)
    {
        var temporaryPath = $"{path}.{Guid.NewGuid():N}";
        try
        {
            File.WriteAllBytes(temporaryPath, bytes);
            // This waits for up to a second if a virus scanner locks the new file.
            new FileSystem().Replace(temporaryPath, path);
        }
        catch
        {
            // If the scanner takes longer, Windows refuses to delete the file, too.
            File.Delete(temporaryPath);
            throw;
        }
    }

    private static ConcurrentDictionary<string, PictureData> Read(string? path)
    {
        var pictures = new ConcurrentDictionary<string, PictureData>();
        if (!File.Exists(path)) return pictures;
        try
        {
            var bytes = File.ReadAllBytes(path);
            if (bytes.Length < sizeof(uint) || BitConverter.ToUInt32(bytes) != Checksum(bytes)) return pictures;
            using var reader = new BinaryReader(new MemoryStream(bytes, sizeof(uint), bytes.Length - sizeof(uint)));
            if (reader.ReadString() != CacheVersion) return pictures;
            for (var left = reader.ReadInt32(); left > 0; left--) pictures[reader.ReadString()] = PictureData.Read(reader);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // The cache can be built again from the drawings.
        }
        return pictures;
    }

    private byte[] Write()
    {
        var pictures = entries.Value.ToArray();
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(0u);
        writer.Write(CacheVersion);
        writer.Write(pictures.Length);
        foreach (var (name, picture) in pictures)
        {
            writer.Write(name);
            picture.Write(writer);
        }
        var bytes = stream.ToArray();
        BitConverter.TryWriteBytes(bytes, Checksum(bytes));
        return bytes;
    }

    /// <summary>Checksum of everything after the first four bytes, which hold the checksum itself.</summary>
    private static uint Checksum(byte[] bytes) => Crc32C.Compute(bytes.AsSpan(sizeof(uint)));
}
