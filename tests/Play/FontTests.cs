namespace Pawnhollow.Tests;

public sealed class FontTests : IDisposable
{
    private readonly TestGame game = new();

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData("Crown åøæ")]
    [InlineData("Корона")]
    [InlineData("Στέμμα")]
    public void Each_character_is_drawn_with_typeface_that_has_it(string word)
    {
        var label = game.Add(new Canvas()).GameObject;
        game.RunOnMainThread(() => label.Add(new Label(word, 40).GameObject));
        game.Step();
        // All missing characters are drawn as boxes of the same width; real letters differ.
        var widths = word.Distinct().Select(WidthOf).Distinct();
        Assert.True(widths.Count() > 3, string.Join(' ', widths));
        game.ExpectNoFailures();
    }

    private float WidthOf(char sign) => game.Add(new Canvas { new Label(sign.ToString(), 200) }).Elements.First().Width;

    [Fact]
    public void Missing_typeface_is_logged_with_its_file_and_replaced()
    {
        game.Game.Theme.Font = "Curly-Bold";
        var label = new Label("Crown");
        game.Add(new Canvas { label });
        game.Step();
        Assert.True(label.Width > 40);
        var line = Assert.Single(game.Failures);
        Assert.Contains("Curly-Bold", line);
        Assert.Contains(Path.Combine("fonts", "Curly-Bold.ttf"), line);
    }
}
