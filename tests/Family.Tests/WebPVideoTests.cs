using Pawnhollow.Family;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>Films stored as animated pictures, valid and damaged ones.</summary>
public sealed class WebPVideoTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    private static readonly SKColor[] Colours = [SKColors.Red, SKColors.Lime, SKColors.Blue];

    private readonly string folder = Directory.CreateTempSubdirectory("pawnhollow-film-").FullName;
    private FamilyTestDevice device = new();
    private bool hasEnded;

    /// <summary>Invalid films, with the expected message.</summary>
    public static TheoryData<string, string> Broken { get; } = new()
    {
        { "missing", "Could not find file" },
        { "empty", "It is not an animated WebP file." },
        { "phone", "It is not an animated WebP file." },
        { "png", "It is a Png file, not an animated WebP." },
        { "still", "It contains only one picture." },
        { "huge", "Its pictures are too large: 4000 x 3000." },
        { "torn", "is broken" },
    };

    private TestGame Game => device.Game;

    [Fact]
    public void VideoScreen_plays_webp_film_with_sound_and_subtitles()
    {
        Write("film.webp", Film(Colours, 2000));
        File.Copy(Path.Combine(AppContext.BaseDirectory, "assets/sounds/music/title.ogg"), Path.Combine(folder, "film.ogg"));
        File.WriteAllText(Path.Combine(folder, "film-en.srt"), "1\n00:00:00,500 --> 00:00:05,000\nHello\nworld");
        Open("film.webp");
        foreach (var colour in Colours)
        {
            Game.WaitForExternal(() => ColourAt(640, 300) == colour);
            Assert.Equal(new SKColor(0x4a, 0x26, 0x38), ColourAt(20, 300));
        }
        Game.SavePicture("film/pictures");
        Assert.Contains(Game.PlayedSounds, one => one is { Sound.Name: "effects/film", HasEnded: false });
        Game.Until(() => hasEnded, 7);
        Assert.DoesNotContain(Game.PlayedSounds, one => one is { Sound.Name: "effects/film", HasEnded: false });
        Game.ExpectNoFailures();
    }

    /// <summary>
    /// The film exists only in Finnish. Its subtitles are found through streaming playlists. Without a connection, the user can try again.
    /// </summary>
    [Fact]
    public void VideoScreen_downloads_film_in_current_language()
    {
        var file = Path.Combine(AppContext.BaseDirectory, "files", "film-test.webp");
        File.WriteAllBytes(file, Film(Colours, 1500));
        device.Dispose();
        device = new FamilyTestDevice(fixture.Services);
        try
        {
            var settings = new VideoSettings
            {
                HttpLiveStreamingLink = $"{fixture.Services.Address}/films/test",
                Settings = [new("Test", 400, 300) { Localizations = new Dictionary<string, string> { ["fi"] = "film-test.webp" } }],
            };
            // The film has no English version, so the screen closes at once.
            Open(settings);
            Game.Until(() => hasEnded, 2);
            Game.RunOnMainThread(() => device.Services.Get<Localisation.LocaleManager>().SetLocaleUI("fi"));
            var isOnline = false;
            device.Services.Get<InternetGate>().IsInternetReachable = () => isOnline;
            Open(settings);
            device.WaitFor("retry");
            isOnline = true;
            device.Tap("retry");
            Game.WaitForExternal(() => ColourAt(640, 300) == Colours[1]);
            Assert.Equal("Shakki alkaa kävelystä rannalla.", Game.Game.Scenes.All<SubtitleDisplayer>().Single().Elements.OfType<Label>().Single().Text);
        }
        finally
        {
            File.Delete(file);
        }
        Game.Until(() => hasEnded, 6);
        Game.ExpectNoFailures();
    }

    /// <summary>An error replaces the film, and the log names the reason.</summary>
    [Theory]
    [MemberData(nameof(Broken))]
    public void VideoScreen_reports_invalid_film_and_closes(string kind, string message)
    {
        // The film ends before its last picture is decoded, as a longer one does on a slow computer.
        var good = Film(Colours, 5);
        if (kind != "missing")
        {
            Write("film.webp", kind switch
            {
                "phone" => [0, 0, 0, 24, .. "ftypmp42"u8, 0, 0, 0, 0, .. new byte[4000]],
                "png" => Draw(SKColors.Red, SKEncodedImageFormat.Png),
                "still" => Draw(SKColors.Red, SKEncodedImageFormat.Webp),
                "huge" => Film(Colours, 300, 4000, 3000),
                "torn" => Tear(good),
                _ => [],
            });
        }
        Open("film.webp");
        device.WaitFor("Pebblecap.Ok");
        Game.Wait(0.5);
        Game.SavePicture("film/not-shown");
        Assert.False(hasEnded);
        Assert.Contains(message, Assert.Single(Game.Failures));
        device.Tap("Pebblecap.Ok");
        Game.Until(() => hasEnded, 2);
        Assert.False(Game.Game.Display.KeepScreenOn);
    }

    public void Dispose()
    {
        device.Dispose();
        Directory.Delete(folder, true);
    }

    private void Write(string name, byte[] file) => File.WriteAllBytes(Path.Combine(folder, name), file);

    private void Open(string name) =>
        Open(new VideoSettings { UseEmbeddedVideo = true, Settings = [new("Test", 400, 300) { EmbeddedVideoPath = Path.Combine(folder, name) }] });

    private void Open(VideoSettings settings)
    {
        device.WaitUntilLoaded();
        hasEnded = false;
        Game.RunOnMainThread(() => _ = Watch());

        async Task Watch()
        {
            await device.Services.Get<Framework.Screens>().Show(new VideoScreen(settings));
            hasEnded = true;
        }
    }

    private SKColor ColourAt(int x, int y)
    {
        using var picture = Game.TakeSnapshot();
        return picture[x, y];
    }

    /// <summary>Returns the file with damaged data in its last picture.</summary>
    private static byte[] Tear(byte[] file)
    {
        var last = file.AsSpan().LastIndexOf("ANMF"u8);
        file.AsSpan(last + 38).Fill(0x55);
        return file;
    }

    private static byte[] Draw(SKColor colour, SKEncodedImageFormat format)
    {
        using var bitmap = new SKBitmap(400, 300);
        bitmap.Erase(colour);
        using var data = bitmap.Encode(format, 100);
        return data.ToArray();
    }

    /// <summary>Creates an animated WebP file with one picture per colour, each shown for `duration` milliseconds.</summary>
    private static byte[] Film(SKColor[] colours, int duration, int width = 400, int height = 300)
    {
        var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write("RIFF\0\0\0\0WEBP"u8);
        Chunk("VP8X", [2, 0, 0, 0, .. ThreeBytes(width - 1), .. ThreeBytes(height - 1)]);
        Chunk("ANIM", [0, 0, 0, 0, 0, 0]);
        foreach (var colour in colours)
        {
            var picture = Draw(colour, SKEncodedImageFormat.Webp);
            Chunk("ANMF", [0, 0, 0, 0, 0, 0, .. ThreeBytes(399), .. ThreeBytes(299), .. ThreeBytes(duration), 0, .. picture[12..]]);
        }
        writer.Seek(4, SeekOrigin.Begin);
        writer.Write((int)file.Length - 8);
        return file.ToArray();

        void Chunk(string name, byte[] content)
        {
            writer.Write(System.Text.Encoding.ASCII.GetBytes(name));
            writer.Write(content.Length);
            writer.Write(content);
            if (content.Length % 2 == 1) writer.Write((byte)0);
        }

        static byte[] ThreeBytes(int number) => [(byte)number, (byte)(number >> 8), (byte)(number >> 16)];
    }
}
