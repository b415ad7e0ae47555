using System.Globalization;
using Pawnhollow.Core;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>Conversions and formats that the servers and the publisher's other games share, such as ages and languages.</summary>
public sealed class FamilyValuesTests
{
    [Theory]
    [InlineData("2008", true)]
    [InlineData("2009", false)]
    [InlineData("1877", true)]
    [InlineData("1876", false)]
    [InlineData("0000", false)]
    public void YearOfBirthGate_accepts_only_adults(string year, bool passes) => Assert.Equal(passes, YearOfBirthGate.IsAdult(year, 2026));

    [Theory]
    [InlineData(1080, 1920, 400, false)]
    [InlineData(1536, 2048, 264, true)]
    [InlineData(1080, 2400, 400, false)]
    [InlineData(1280, 720, 96, true)]
    [InlineData(0, 0, 96, true)]
    public void Tracking_detects_tablets_by_screen_size(int width, int height, float dotsPerInch, bool isTablet) =>
        Assert.Equal(isTablet, Tracking.IsTablet(new SKSizeI(width, height), dotsPerInch));

    [Theory]
    [InlineData("nn-NO", "nb")]
    [InlineData("pt", "pt-BR")]
    [InlineData("fr-CA", "fr")]
    [InlineData("zh-HK", "zh-TW")]
    [InlineData("zh-SG", "zh-CN")]
    [InlineData("fi-FI", "en")]
    [InlineData("", "en")]
    public void SystemLanguage_maps_culture_to_supported_code(string device, string code) =>
        Assert.Equal(code, SystemLanguage.CodeOf(CultureInfo.GetCultureInfo(device)));

    [Fact]
    public void Tracking_value_names_app_version_and_device()
    {
        using var game = new TestGame(null, [], [game => new CoreInstaller().Install(game.Services)]);
        var app = game.Game.Services.Get<AppInfo>();
        var settings = new LaunchSettings { TrackingParameters = [new("Shop", "fair"), new("Class", "2")] };
        Assert.Equal($"Shop/fair;Class/2;Platform/Editor;AppVersion/{app.Version};AppName/Pawnhollow;DeviceType/tablet",
            new Tracking(app, game.Game.Display, settings).Value);
        Assert.Equal("Trial/1", new Tracking(app, game.Game.Display, settings with { Tracking = "Trial/1" }).Value);
    }

    /// <summary>Months count from 0, as in the publisher's other games.</summary>
    [Theory]
    [InlineData("2020 11 31", "2023-12-30", 2)]
    [InlineData("2020 11 31", "2023-12-31", 3)]
    [InlineData("2020 2 1", "2024-02-29", 3)]
    [InlineData("2020 1 29", "2021-02-28", 1)]
    [InlineData("2027 0 1", "2026-12-25", 0)]
    [InlineData("2019 1 31", "2026-12-25", 7)]
    [InlineData("2019 99 -4", "2026-12-25", 7)]
    [InlineData("0 0 0", "2026-12-25", 0)]
    [InlineData("2019", "2026-12-25", 0)]
    public void AgeOf_calculates_age_from_stored_birthday(string birthday, string today, int age) => Assert.Equal(age, ProfileExtensions.AgeOf(
        [.. birthday.Split(' ').Select(number => int.Parse(number, CultureInfo.InvariantCulture))], DateTime.Parse(today, CultureInfo.InvariantCulture)));

    [Fact]
    public void BirthdayOf_returns_birthday_of_given_age()
    {
        Assert.Equal([2023, 1, 28], ProfileExtensions.BirthdayOf(1, new DateTime(2024, 2, 29)));
        for (var age = 1; age <= 115; age++)
            Assert.Equal(age, ProfileExtensions.AgeOf(ProfileExtensions.BirthdayOf(age, new DateTime(2026, 3, 1)), new DateTime(2026, 3, 1)));
    }

    [Fact]
    public void ProfileServiceBackend_writes_profile_as_expected_json()
    {
        Assert.Equal("""{"nickname":"Star" , "birthday":[2018, 4, 9], "avatar": { "emoteId": "e1" }}""",
            ProfileServiceBackend.BodyOf("Star", new ProfileMetadata { EmoteId = "e1", Birthday = [2018, 4, 9] }));
        Assert.Equal("""{"nickname":"a\"b\\" }""", ProfileServiceBackend.BodyOf("""a"b\""", new ProfileMetadata { Birthday = [2018] }));
    }

    [Theory]
    [InlineData("https://a.test/terms", null, "https://a.test/terms?lang=pt-BR")]
    [InlineData("https://a.test/terms?from=app", null, "https://a.test/terms?from=app&lang=pt-BR")]
    [InlineData("https://a.test/terms#children", null, "https://a.test/terms?lang=pt-BR#children")]
    [InlineData("https://a.test/store?from=app", "a&b", "https://a.test/store?from=app&lang=pt-BR&id=a%26b")]
    public void PublisherPages_add_language_and_id_to_address(string address, string? id, string opened) =>
        Assert.Equal(opened, PublisherPages.AddressIn("pt-BR", address, id));

    [Theory]
    [InlineData("#F00", 0xffff0000)]
    [InlineData("#f008", 0x88ff0000)]
    [InlineData("#5f86b0", 0xff5f86b0)]
    [InlineData("#FF000080", 0x80ff0000)]
    [InlineData("red", 0xffff0000)]
    [InlineData("red5", null)]
    [InlineData("#12345", null)]
    [InlineData("#ggg", null)]
    [InlineData("Window", null)]
    [InlineData("", null)]
    public void LaunchpadSeason_reads_css_colours(string text, object? colour) =>
        Assert.Equal(colour is null ? null : new SKColor(Convert.ToUInt32(colour, null)), LaunchpadSeason.ReadColour(text));

    [Theory]
    [InlineData(1, 2044)]
    [InlineData(2, 4044)]
    public void WavWriter_writes_file_that_SoundReader_can_read(int channels, int size)
    {
        var file = new MemoryStream();
        WavWriter.Write(file, new Beep(44_100, channels, 1000));
        Assert.Equal((size, size - 8), (file.Length, BitConverter.ToInt32(file.GetBuffer(), 4)));
        file.Position = 0;
        using var read = SoundReader.Open(file);
        var samples = new float[4 * channels];
        read.Read(samples);
        Assert.Equal((44_100, channels, 1000), (read.Rate, read.Channels, read.FrameCount));
        Assert.Equal([32767, -32767, 16383, -16383], samples[..4].Select(sample => (int)(sample * 32768)));
    }

    /// <summary>A sound that alternates between full and half volume.</summary>
    private sealed class Beep(int rate, int channels, int moments) : SoundReader
    {
        private static readonly float[] Wave = [1, -1, 0.5f, -0.5f];
        private int at;

        public override int Rate => rate;

        public override int Channels => channels;

        public override long FrameCount => moments;

        public override int Read(Span<float> samples)
        {
            var count = Math.Min(samples.Length, moments * channels - at);
            for (var i = 0; i < count; i++) samples[i] = Wave[at++ % Wave.Length];
            return count;
        }

        public override void Rewind() => at = 0;

        public override void Dispose()
        {
        }
    }
}
