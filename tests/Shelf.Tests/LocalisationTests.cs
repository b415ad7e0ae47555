using System.Globalization;

namespace Pawnhollow.Tests;

public sealed class LocalisationTests
{
    /// <summary>The sea is heard in every language, each time from its start.</summary>
    [Fact]
    public void ASoundThatPlaysGoesOnInTheNewLanguage()
    {
        using var languages = new TestLanguages("", "");
        var game = languages.Game;
        var (english, french) = (Sound.Silence("hello"), Sound.Silence("bonjour"));
        game.Game.Content.Add(english.Name, english);
        game.Game.Content.Add(french.Name, french);
        var sounds = languages.Values.GetLocalizationManager<Sound>()!;
        sounds.Add(new LocalizationBundle<Sound>("en") { { "Hello", english } }, languages.English);
        sounds.Add(new LocalizationBundle<Sound>("fr") { { "Hello", french } }, languages.French);
        var device = new CountingDevice(game.Game.Sounds.Device);
        game.Game.Sounds.Device = device;
        var source = new SoundSource { Loop = true };
        game.Add(new Thing("King", source, new AudioSourceClipLocalizer(), new Localizer { { "Sound", "Hello" } }));
        languages.Speak("fr");
        Assert.Empty(device.Played);
        game.Do(source.Play);
        languages.Speak("en");
        Assert.Equal(["bonjour", "hello"], device.Played);
    }

    [Fact]
    public void ACircleOfLocalesIsFound()
    {
        var (first, second) = (new Glocale("a"), new Glocale("b"));
        (first.BaseLocale, second.BaseLocale) = (second, first);
        Assert.True(LocalizationUtils.HasCircularDependencies(first, second));
        Assert.False(LocalizationUtils.HasCircularDependencies(new Glocale("c"), second));
    }

    [Fact]
    public void ToolsFindWhatCanBeLocalised()
    {
        Assert.Equal(["Text", "Font", "Stencil"], LocalizationUtils.GetLocalizableFields(typeof(Label)));
        Assert.Throws<ArgumentException>(() => LocalizationUtils.GetLocalizableFields(typeof(Glocale)));
        Assert.Equal(CultureInfo.GetCultureInfo("fr-CA").DisplayName, CultureInfoUtils.AvailableSpecificCultureDisplayNames[
            CultureInfoUtils.AvailableSpecificCultureNames.ToList().IndexOf("fr-CA")]);
    }
}
