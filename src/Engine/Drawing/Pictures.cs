using System.Collections.Concurrent;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Finds the drawings that ship, by their path below assets/art without ending. Usable from any thread.</summary>
public sealed class Pictures
{
    /// <summary>In pixels. No window shows more of a picture that came in while playing.</summary>
    private const int LargestSide = 4096;

    private readonly ConcurrentDictionary<string, Lazy<SvgFile>> files = new();
    private readonly ConcurrentDictionary<string, long> versions = new();
    private readonly ConcurrentDictionary<string, Lazy<Picture?>> pictures = new();
    private readonly ConcurrentDictionary<string, Lazy<Palette>> palettes = new();
    private readonly Game game;
    private readonly Log log;
    private readonly string folder;
    private readonly PictureDiskCache memory;
    private readonly PrerenderCache room = new();

    internal Pictures(Game game)
    {
        this.game = game;
        log = game.Log;
        folder = Path.Combine(game.Settings.AssetsFolder, "art");
        memory = new PictureDiskCache(game.Settings.CacheFolder is { } cache ? Path.Combine(cache, "pictures") : null, log);
        game.Content.AddLoader(Find, name => PathOf(name.Split('#', '@')[0]));
        game.Content.AddStandIn(StandIn);
    }

    internal PictureRenderer PictureRenderer { get; } = new();

    /// <summary>
    /// Gets pictures ready on other threads, in their natural size, so that they are there when they are first seen.
    /// What is missing is named when it is first used.
    /// </summary>
    public Task Load(IReadOnlyCollection<string> names, IProgress<float>? progress = null)
    {
        var scale = game.Display.CanvasScale;
        var done = 0;
        // A test without a screen needs no pixels before it asks for a snapshot.
        var isSeen = game.Display.Surface is not null || !game.Settings.RunsSynchronously;
        room.Window = (long)game.Display.Size.Width * game.Display.Size.Height;
        return game.RunInBackground(() => ReadAll(names, name =>
        {
            var picture = Find(name);
            if (isSeen) picture?.Prepare(scale, room);
            progress?.Report((float)Interlocked.Increment(ref done) / names.Count);
        }));
    }

    /// <summary>Only reads them, for those who make pixels of their own from them. It takes its time.</summary>
    internal void ReadShapes(IReadOnlyCollection<string> names) => ReadAll(names, name => _ = Find(name)?.Shapes);

    /// <summary>Null when there is none. A broken file is a line in the log and a visible stand-in.</summary>
    public Picture? Find(string name) => pictures.GetOrAdd(name, _ => new Lazy<Picture?>(() => Make(name))).Value;

    /// <summary>
    /// A picture that came in while playing, as PNG or JPEG, with its middle at the origin. Fails unless all of it can be read, and when it
    /// would fill the memory. Dispose it when it is not shown any more.
    /// </summary>
    public Picture Read(string name, ReadOnlySpan<byte> file)
    {
        using var image = Decode(name, file);
        using var recorder = new SKPictureRecorder();
        var bounds = SKRect.Create(-image.Width / 2f, -image.Height / 2f, image.Width, image.Height);
        recorder.BeginRecording(bounds)
            .DrawImage(image, bounds.Left, bounds.Top, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        var shapes = recorder.EndRecording();
        return new Picture(name, PictureRenderer, () => shapes, new PictureData { Bounds = bounds });
    }

    /// <summary>Frees the pixels that were not drawn since that frame. They come back when they are needed.</summary>
    internal void Sweep(long frame)
    {
        // What was taken from them is remembered; they are read again for what is new.
        files.Clear();
        versions.Clear();
        foreach (var picture in pictures.Values)
        {
            if (picture.IsValueCreated) picture.Value?.Sweep(frame);
        }
    }

    internal void End()
    {
        Sweep(long.MaxValue);
        PictureRenderer.Dispose();
        memory.Save();
    }

    /// <summary>One core stays with the game, which goes on meanwhile.</summary>
    private void ReadAll(IReadOnlyCollection<string> names, Action<string> read)
    {
        Parallel.ForEach(names, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount - 1) }, read);
        memory.Save();
    }

    /// <summary>All of it here and now, so that no frame waits for it.</summary>
    private static SKImage Decode(string name, ReadOnlySpan<byte> file)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data) ?? throw new FormatException($"The picture {name} is neither a PNG nor a JPEG file, or it is damaged.");
        var size = codec.Info.Size;
        if (Math.Max(size.Width, size.Height) > LargestSide)
            throw new FormatException($"The picture {name} has {size.Width} x {size.Height} pixels, more than {LargestSide} to a side.");
        using var pixels = new SKBitmap(new SKImageInfo(size.Width, size.Height, SKImageInfo.PlatformColorType, SKAlphaType.Premul));
        var result = codec.GetPixels(pixels.Info, pixels.GetPixels());
        if (result != SKCodecResult.Success) throw new FormatException($"The picture {name} is damaged: {result}.");
        pixels.SetImmutable();
        return SKImage.FromBitmap(pixels);
    }

    private Picture StandIn(string name) => new(name, PictureRenderer, DrawStandIn);

    private static SKPicture DrawStandIn()
    {
        using var recorder = new SKPictureRecorder();
        var canvas = recorder.BeginRecording(new SKRect(-40, -40, 40, 40));
        using var paint = new SKPaint { Color = new SKColor(0xe0, 0x30, 0xd0), IsAntialias = true };
        canvas.DrawRect(new SKRect(-36, -36, 36, 36), paint);
        using var cross = new SKPaint { Color = SKColors.White, IsStroke = true, StrokeWidth = 8, IsAntialias = true };
        canvas.DrawLine(-20, -20, 20, 20, cross);
        canvas.DrawLine(-20, 20, 20, -20, cross);
        return recorder.EndRecording();
    }

    private Picture? Make(string name)
    {
        var (path, colours) = Split(name, '@');
        var (fileName, group) = Split(path, '#');
        var version = VersionOf(PathOf(fileName));
        if (version == 0) return null;
        try
        {
            if (colours is not null) version += VersionOf(PathOfPalette(colours));
            var known = memory.Find(name, version) ?? Read(name, fileName, group, colours, version);
            if (known.IsMissing) return null;
            return new Picture(name, PictureRenderer,
                () => known.Shapes is [] ? ReadShapes(name, fileName, group, colours, known) : SKPicture.Deserialize(known.Shapes), known);
        }
        catch (Exception exception)
        {
            log.Error(exception, Wanted(name));
            return StandIn(name);
        }
    }

    private PictureData Read(string name, string fileName, string? group, string? colours, long version)
    {
        var file = File(fileName);
        var isMissing = group is not null && !file.Has(group);
        // A name of colours that do not exist fails here, and not when it is painted.
        if (colours is not null && !isMissing) FindPalette(colours);
        var read = isMissing ? new PictureData { Version = version, IsMissing = true } : new PictureData
        {
            Version = version,
            Bounds = file.Bounds(group),
            Pivot = file.Numbers(group, "data-pivot"),
            Insets = file.Numbers(group, "data-insets"),
            Box = file.Numbers(group, "data-box"),
        };
        memory.Keep(name, read);
        return read;
    }

    private SKPicture ReadShapes(string name, string fileName, string? group, string? colours, PictureData known)
    {
        try
        {
            var shapes = File(fileName).Shapes(group, colours is null ? null : FindPalette(colours));
            memory.Keep(name, known, shapes);
            return shapes;
        }
        catch (Exception exception)
        {
            log.Error(exception, Wanted(name));
            return DrawStandIn();
        }
    }

    private SvgFile File(string name) => files.GetOrAdd(name, _ => new Lazy<SvgFile>(() => new SvgFile(PathOf(name)))).Value;

    private Palette FindPalette(string name) => palettes.GetOrAdd(name, _ => new Lazy<Palette>(() =>
        new Palette(System.IO.File.ReadLines(PathOfPalette(name))))).Value;

    private string Wanted(string name) => $"The picture \"{name}\" from {PathOf(name.Split('#', '@')[0])}";

    private string PathOf(string name) => Path.Combine(folder, name + ".svg");

    private string PathOfPalette(string name) => Path.Combine(folder, "palettes", name + ".txt");

    /// <summary>Another one when the file was changed since the last start; 0 when there is none.</summary>
    private long VersionOf(string path) => versions.GetOrAdd(path, static path =>
        new FileInfo(path) is { Exists: true } file ? file.LastWriteTimeUtc.Ticks + file.Length : 0);

    private static (string, string?) Split(string text, char sign) =>
        text.IndexOf(sign) is >= 0 and var at ? (text[..at], text[(at + 1)..]) : (text, null);
}
