using System.Collections.Concurrent;
using SkiaSharp;

namespace Pawnhollow.Engine;

/// <summary>Loads the game's pictures by their path below assets/art, without extension. Thread-safe.</summary>
public sealed class Pictures
{
    /// <summary>Maximum width and height of a picture that is loaded at runtime, in pixels. No window shows more.</summary>
    private const int LargestSide = 4096;

    private readonly ConcurrentDictionary<string, Lazy<SvgFile>> files = new();
    private readonly ConcurrentDictionary<string, long> versions = new();
    private readonly ConcurrentDictionary<string, Lazy<Picture?>> pictures = new();
    private readonly ConcurrentDictionary<string, Lazy<Palette>> palettes = new();
    private readonly Game game;
    private readonly Log log;
    private readonly string folder;
    private readonly PictureDiskCache diskCache;
    private readonly PrerenderCache prerenderCache = new();

    internal Pictures(Game game)
    {
        this.game = game;
        log = game.Log;
        folder = Path.Combine(game.Settings.AssetsFolder, "art");
        diskCache = new PictureDiskCache(game.Settings.CacheFolder is { } cache ? Path.Combine(cache, "pictures") : null, log);
        game.Content.AddLoader(Find, name => PathOf(name.Split('#', '@')[0]));
        game.Content.AddPlaceholder(StandIn);
    }

    internal PictureRenderer PictureRenderer { get; } = new();

    /// <summary>
    /// Reads and renders pictures on background threads, at their original size, so that they are ready when they are first shown. Missing
    /// pictures are logged when they are first used.
    /// </summary>
    public Task Load(IReadOnlyCollection<string> names, IProgress<float>? progress = null)
    {
        var scale = game.Display.CanvasScale;
        var done = 0;
        // A test without a window needs no pixels until it takes a snapshot.
        var isSeen = game.Display.Surface is not null || !game.Settings.RunsSynchronously;
        prerenderCache.WindowPixels = (long)game.Display.Size.Width * game.Display.Size.Height;
        return game.RunInBackground(() => ReadAll(names, name =>
        {
            var picture = Find(name);
            if (isSeen) picture?.Prepare(scale, prerenderCache);
            progress?.Report((float)Interlocked.Increment(ref done) / names.Count);
        }));
    }

    /// <summary>Reads the shapes of pictures without rendering them, for code that does that itself. Blocks until all are read.</summary>
    internal void ReadShapes(IReadOnlyCollection<string> names) => ReadAll(names, name => _ = Find(name)?.Shapes);

    /// <summary>Returns null if there is no such picture. A damaged file is logged and replaced by a visible placeholder.</summary>
    public Picture? Find(string name) => pictures.GetOrAdd(name, _ => new Lazy<Picture?>(() => Make(name))).Value;

    /// <summary>
    /// Decodes a PNG or JPEG file that was loaded at runtime, with its centre at the origin. Throws if the file is damaged, or so large
    /// that it would fill the memory. Dispose the picture when it is no longer shown.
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

    /// <summary>Frees the pixels that were not drawn since the given frame. They are rendered again when needed.</summary>
    internal void Sweep(long frame)
    {
        // Pictures keep what they need from these files. For a new picture, the file is read again.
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
        diskCache.Save();
    }

    /// <summary>Reads pictures on several threads. Leaves one core to the main thread, which continues meanwhile.</summary>
    private void ReadAll(IReadOnlyCollection<string> names, Action<string> read)
    {
        Parallel.ForEach(names, new ParallelOptions { MaxDegreeOfParallelism = Math.Max(1, Environment.ProcessorCount - 1) }, read);
        diskCache.Save();
    }

    /// <summary>Decodes all pixels at once, so that no frame has to wait for it later.</summary>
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
            var known = diskCache.Find(name, version) ?? Read(name, fileName, group, colours, version);
            if (known.IsMissing) return null;
            return new Picture(name, PictureRenderer,
                () => known.Shapes is [] ? ReadShapes(name, fileName, group, colours, known) : SKPicture.Deserialize(known.Shapes), known);
        }
        catch (Exception exception)
        {
            log.Error(exception, FailureOf(name));
            return StandIn(name);
        }
    }

    private PictureData Read(string name, string fileName, string? group, string? colours, long version)
    {
        var file = File(fileName);
        var isMissing = group is not null && !file.Has(group);
        // Load the palette now, so that an unknown name fails here and not during drawing.
        if (colours is not null && !isMissing) FindPalette(colours);
        var read = isMissing ? new PictureData { Version = version, IsMissing = true } : new PictureData
        {
            Version = version,
            Bounds = file.Bounds(group),
            Pivot = file.Numbers(group, "data-pivot"),
            Insets = file.Numbers(group, "data-insets"),
            Box = file.Numbers(group, "data-box"),
        };
        diskCache.Keep(name, read);
        return read;
    }

    private SKPicture ReadShapes(string name, string fileName, string? group, string? colours, PictureData known)
    {
        try
        {
            var shapes = File(fileName).Shapes(group, colours is null ? null : FindPalette(colours));
            diskCache.Keep(name, known, shapes);
            return shapes;
        }
        catch (Exception exception)
        {
            log.Error(exception, FailureOf(name));
            return DrawStandIn();
        }
    }

    private SvgFile File(string name) => files.GetOrAdd(name, _ => new Lazy<SvgFile>(() => new SvgFile(PathOf(name)))).Value;

    private Palette FindPalette(string name) => palettes.GetOrAdd(name, _ => new Lazy<Palette>(() =>
        new Palette(System.IO.File.ReadLines(PathOfPalette(name))))).Value;

    private string FailureOf(string name) =>
        $"Could not load the picture \"{name}\" from {PathOf(name.Split('#', '@')[0])}. A placeholder is shown instead";

    private string PathOf(string name) => Path.Combine(folder, name + ".svg");

    private string PathOfPalette(string name) => Path.Combine(folder, "palettes", name + ".txt");

    /// <summary>Returns a number that changes when the file is changed; 0 if there is no such file.</summary>
    private long VersionOf(string path) => versions.GetOrAdd(path, static path =>
        new FileInfo(path) is { Exists: true } file ? file.LastWriteTimeUtc.Ticks + file.Length : 0);

    private static (string, string?) Split(string text, char separator) =>
        text.IndexOf(separator) is >= 0 and var at ? (text[..at], text[(at + 1)..]) : (text, null);
}
