using Pawnhollow.Content;
using Pawnhollow.Localisation;

namespace Pawnhollow.Tests;

/// <summary>The languages that ship, as they are.</summary>
public sealed class LanguageTests
{
    /// <summary>English is shown where another language lacks a text, so nobody sees the gap but this test.</summary>
    [Fact]
    public void EveryLanguageHasEveryText()
    {
        using var game = new TestGame(AllContent.Install);
        var locales = game.Game.Services.Get<LocaleManager>().AvailableLocales;
        var texts = locales.ToDictionary(locale => locale.CultureName, locale => Read(game.Game, locale));
        var all = texts.Values.SelectMany(one => one.Keys).Distinct().ToArray();
        Assert.Equal(["en", "fr", "fi", "nb"], texts.Keys);
        var gaps = texts.SelectMany(one => all.Except(one.Value.Keys).Select(key => $"{one.Key} lacks {key}"));
        Assert.Empty(gaps);
        // Lines that can't be read, and keys that stand there twice.
        Assert.DoesNotContain(game.Lines, line => line.Message.StartsWith("Failed to parse") || line.Message.StartsWith("Key already"));
        game.ExpectNoFailures();
    }

    /// <summary>The choice is kept for the next start.</summary>
    [Fact]
    public void EveryTextOnTheScreenFollowsTheMenu()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-languages-").FullName;
        using (var game = new TestGame(folder, AllContent.Install))
        {
            var scene = game.Load(nameof(LanguageGallery));
            game.Wait(0.5);
            game.Save("languages-1-english");
            game.Tap("language");
            game.Wait(0.5);
            game.Save("languages-2-menu");
            var labels = scene.All<Label>().Where(label => label.Thing.Find<Localizer>() is not null).ToArray();
            Assert.Equal(["Catch me!", "A match!", "Check!", "Which language do you speak?"], Texts());
            game.Tap("fi");
            Assert.Equal(["Ota kiinni!", "Pelataan!", "Shakki!", "Mitä kieltä puhut?"], Texts());
            game.Wait(0.5);
            game.Save("languages-3-finnish");
            game.ExpectNoFailures();

            string[] Texts() => [.. labels.Select(label => label.Text)];
        }
        using (var again = new TestGame(folder, AllContent.Install))
            Assert.Equal("fi", again.Game.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName);
        Directory.Delete(folder, true);
    }

    private static OrderedDictionary<string, string> Read(Game game, Glocale locale) =>
        TextLines.Parse(File.ReadAllText(Path.Combine(game.Settings.AssetsFolder, "texts", locale.CultureName + ".txt")), game.Log);
}
