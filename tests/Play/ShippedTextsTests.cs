using System.Globalization;
using System.Text;
using System.Text.RegularExpressions;
using Pawnhollow.Content;
using Pawnhollow.Localisation;
using SkiaSharp;

namespace Pawnhollow.Tests;

/// <summary>The shipped texts, as they are in the language files.</summary>
public sealed class ShippedTextsTests : IDisposable
{
    private readonly TestGame game = new(AllContent.Install);
    private readonly IReadOnlyList<Glocale> locales;
    private readonly OrderedDictionary<string, string>[] texts;

    public ShippedTextsTests()
    {
        locales = game.Game.Services.Get<LocaleManager>().AvailableLocales;
        texts = [.. locales.Select(locale => TextFileParser.Parse(File.ReadAllText(PathOf(locale)), game.Game.Log))];
    }

    /// <summary>The game falls back to English where a text is missing, so only this test finds the gap.</summary>
    [Fact]
    public void Every_language_has_every_text()
    {
        Assert.Equal(["en", "fr", "fi", "nb"], locales.Select(locale => locale.CultureName));
        var all = texts.SelectMany(one => one.Keys).Distinct().ToArray();
        Assert.Empty(Complaints((locale, own) => all.Except(own.Keys).Select(key => $"{locale} lacks {key}")));
        // No duplicate keys and no lines without a key.
        Assert.DoesNotContain(game.Lines, line => line.Message.StartsWith("Failed to parse") || line.Message.StartsWith("Key already"));
        game.ExpectNoFailures();
    }

    [Fact]
    public void Texts_have_same_placeholders_in_every_language() => Assert.Empty(Complaints((locale, own) => own
        .Where(text => !Places(text.Value).SequenceEqual(Places(texts[0].GetValueOrDefault(text.Key, ""))))
        .Select(text => $"{locale}: {text.Key} has other places than in English")));

    /// <summary>The game must recognise an unnamed profile that was added in another language.</summary>
    [Fact]
    public void Every_language_has_default_names_of_all() => Assert.All(texts, own =>
        Assert.Equal(texts.Select(other => other["default_child_profile_name"]), own["default_child_profile_names"].Split(", ")));

    [Theory]
    [InlineData("HollowRound-Bold")]
    [InlineData("HollowRound-Medium")]
    public void Typeface_has_every_character_of_shipped_texts(string font)
    {
        using var face = new SKFont(SKTypeface.FromFile(Path.Combine(game.Game.Settings.AssetsFolder, "fonts", font + ".ttf")));
        Assert.Empty(Complaints((locale, own) => own.Values.Append(locale.DisplayName).SelectMany(text => text.EnumerateRunes()).Distinct()
            .Where(letter => !Rune.IsControl(letter) && !face.ContainsGlyph(letter.Value)).Select(letter => $"{locale}: {letter}")));
    }

    /// <summary>French has a space before these marks. It must be a non-breaking one, or a mark could be alone on a line.</summary>
    [Fact]
    public void Punctuation_marks_never_follow_breaking_space() => Assert.Empty(Complaints((locale, own) => own
        .Where(text => Regex.IsMatch(text.Value, " [!?:;…]")).Select(text => $"{locale}: {text.Key}")));

    /// <summary>Writes a table for translators who don't read code. The headings are the comments of the English file.</summary>
    [Fact]
    public void Table_of_all_texts_is_up_to_date()
    {
        var table = new StringBuilder("# All texts of the game\n\n");
        table.Append("Made from the files in assets/texts by the tests. Mend a text there, and run them again.\n");
        foreach (var line in File.ReadLines(PathOf(locales[0])).Skip(1))
        {
            if (line.StartsWith("# "))
            {
                table.Append($"\n## {line[2..]}\n\n| | {string.Join(" | ", locales.Select(locale => locale.DisplayName))} |\n");
                table.Append($"|---|{string.Concat(locales.Select(_ => "---|"))}\n");
            }
            else if (line.Split('=') is [var key, _, ..])
            {
                var row = texts.Select(own => own.GetValueOrDefault(key, "").Replace("\n", "<br>"));
                table.Append($"| {key} | {string.Join(" | ", row)} |\n");
            }
        }
        var folder = new DirectoryInfo(AppContext.BaseDirectory);
        while (!File.Exists(Path.Combine(folder.FullName, "Pawnhollow.slnx"))) folder = folder.Parent!;
        var file = Path.Combine(folder.FullName, "src", "Content", "texts.md");
        if (File.Exists(file) && File.ReadAllText(file) == table.ToString()) return;
        File.WriteAllText(file, table.ToString());
        Assert.Fail($"{file} was out of date. It has been written anew: commit it.");
    }

    [Fact]
    public void LegacyTexts_are_found_by_legacy_language()
    {
        var older = game.Game.Services.Create<LegacyTexts>();
        Assert.Equal("Français", older.Get("LanguageName"));
        Assert.Equal(["Unheard", "Unheard"], [older.Get("Unheard"), older.Get("Unheard")]);
        Assert.Single(game.Lines, line => line.Message.EndsWith("Unheard"));
        older.Preferences.SetCurrentLanguage("NorwegianNynorsk");
        older.AddToDictionary(LegacyLanguage.NorwegianNynorsk, [new("LanguageName", "Norsk"), new("Coins", "{0} myntar")]);
        Assert.Equal(["Norsk nynorsk", "3 myntar"], [older.Get("LanguageName"), older.Get("Coins", 3)]);
        Assert.Equal(9, older.LanguagesLoaded.Count());
        Assert.Equal("Dictionary English missing key Coins", Assert.Single(older.CheckDictionaries()));
        Assert.Equal([LegacyLanguage.NorwegianBokmal, LegacyLanguage.Norwegian, null],
            new[] { "nb-NO", "se-NO", "de-CH" }.Select(name => older.GetLanguageFromCultureInfo(CultureInfo.GetCultureInfo(name))));
        game.ExpectNoFailures();
    }

    public void Dispose() => game.Dispose();

    private static IEnumerable<string> Places(string text) =>
        Regex.Matches(text, @"\{\d+\}").Select(match => match.Value).Distinct().Order();

    private IEnumerable<string> Complaints(Func<Glocale, OrderedDictionary<string, string>, IEnumerable<string>> of) =>
        locales.SelectMany((locale, i) => of(locale, texts[i]));

    private string PathOf(Glocale locale) => Path.Combine(game.Game.Settings.AssetsFolder, "texts", locale.CultureName + ".txt");
}
