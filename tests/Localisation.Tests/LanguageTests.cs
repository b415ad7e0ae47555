using Pawnhollow.Localisation;

namespace Pawnhollow.Tests;

/// <summary>A small game in English and French whose texts lie in a folder of the test.</summary>
public sealed class LanguageTests : IDisposable
{
    private readonly TestLanguages languages = new("Title.Play=Play\nTitle.Hello=Hello {0}\nOnly.English=Nearly", "Title.Play=Jouer\nTitle.Hello=Bonjour {0}");

    [Fact]
    public void EveryTextFollowsTheLanguageAtOnce()
    {
        var play = new Label().Says("Title.Play");
        var hello = new Label().Says("Title.Hello", "Ada");
        var missing = new Label().Says("Title.NotThere");
        var english = new Label().Says("Only.English");
        languages.Game.Add(new Canvas("Title") { play, missing, hello, english }.Thing);
        Assert.Equal(["Play", "Hello Ada", "Not there", "Nearly"], Texts());
        languages.Speak("fr");
        Assert.Equal(["Jouer", "Bonjour Ada", "Not there", "Nearly"], Texts());
        var failure = Assert.Single(languages.Game.Failures);
        Assert.Contains("Title.NotThere", failure);

        string[] Texts() => [play.Text, hello.Text, missing.Text, english.Text];
    }

    public void Dispose() => languages.Dispose();
}
