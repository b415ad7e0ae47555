using System.Collections.Concurrent;
using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>
/// Remembers drawings from one start to the next, in the form in which they are painted: reading an SVG takes a hundred times as
/// long. What is damaged or comes from another version of the program is forgotten and made anew.
/// </summary>
/// <param name="path">The file; without one nothing is remembered.</param>
/// <param name="log">Hears when it can't be written.</param>
internal sealed class PictureDiskCache(string? path, Log log)
{
    private static readonly string Maker = $"{typeof(PictureDiskCache).Module.ModuleVersionId} {SkiaSharpVersion.Native}";

    private readonly Lazy<ConcurrentDictionary<string, PictureData>> known = new(() => Read(path));
    private readonly object gate = new();
    private volatile bool hasNews;

    /// <param name="name">The picture.</param>
    /// <param name="version">Of the files from which it is made; another one makes another picture.</param>
    public PictureData? Find(string name, long version) =>
        known.Value.TryGetValue(name, out var found) && found.Version == version ? found : null;

    /// <summary>Asked for again, it needs no look into the file until it is seen.</summary>
    public void Keep(string name, PictureData picture)
    {
        if (path is null) return;
        known.Value[name] = picture;
        hasNews = true;
    }

    public void Keep(string name, PictureData picture, SKPicture shapes)
    {
        if (path is null) return;
        using var written = shapes.Serialize();
        Keep(name, picture with { Shapes = written.ToArray() });
    }

    /// <summary>Writes down what is new, from any thread. Another game may do the same at this moment: the last one is right too.</summary>
    public void Save()
    {
        if (path is null || !hasNews) return;
        lock (gate)
        {
            hasNews = false;
            var unfinished = $"{path}.{Guid.NewGuid():N}";
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                File.WriteAllBytes(unfinished, Write());
                File.Move(unfinished, path, true);
            }
            catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
            {
                // Where there is no folder, asking to delete something in it fails as well.
                if (File.Exists(unfinished)) File.Delete(unfinished);
                log.Info($"The next start will take longer, since {path} can't be written: {exception.Message}");
            }
        }
    }

    private static ConcurrentDictionary<string, PictureData> Read(string? path)
    {
        var pictures = new ConcurrentDictionary<string, PictureData>();
        if (!File.Exists(path)) return pictures;
        try
        {
            var bytes = File.ReadAllBytes(path);
            if (bytes.Length < sizeof(uint) || BitConverter.ToUInt32(bytes) != Sum(bytes)) return pictures;
            using var reader = new BinaryReader(new MemoryStream(bytes, sizeof(uint), bytes.Length - sizeof(uint)));
            if (reader.ReadString() != Maker) return pictures;
            for (var left = reader.ReadInt32(); left > 0; left--) pictures[reader.ReadString()] = PictureData.Read(reader);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // All that it holds can be made again.
        }
        return pictures;
    }

    private byte[] Write()
    {
        var pictures = known.Value.ToArray();
        var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(0u);
        writer.Write(Maker);
        writer.Write(pictures.Length);
        foreach (var (name, picture) in pictures)
        {
            writer.Write(name);
            picture.Write(writer);
        }
        var bytes = stream.ToArray();
        BitConverter.TryWriteBytes(bytes, Sum(bytes));
        return bytes;
    }

    /// <summary>Of all but the place where it stands itself.</summary>
    private static uint Sum(byte[] bytes)
    {
        var sum = 0u;
        var at = sizeof(uint);
        for (; at + sizeof(ulong) <= bytes.Length; at += sizeof(ulong)) sum = BitOperations.Crc32C(sum, BitConverter.ToUInt64(bytes, at));
        for (; at < bytes.Length; at++) sum = BitOperations.Crc32C(sum, bytes[at]);
        return sum;
    }
}
