using System.Globalization;
using Pawnhollow.Content;
using Pawnhollow.Framework;
using Pawnhollow.Galleries;
using Pawnhollow.Localisation;

namespace Pawnhollow.Tests;

public sealed class LanguageTests
{
    [Fact]
    public void Language_menu_changes_all_texts_and_is_kept_at_restart()
    {
        var folder = Directory.CreateTempSubdirectory("pawnhollow-languages-").FullName;
        using (var game = new TestGame(folder, AllContent.Install, AllGalleries.Install))
        {
            var scene = game.Load(nameof(LanguageGallery));
            game.Wait(0.5);
            game.SavePicture("languages-1-english");
            game.Tap("language");
            game.Wait(0.5);
            game.SavePicture("languages-2-menu");
            Assert.Equal("en", Assert.Single(scene.All<Button>(), button => button.Picture == "answer-gold").GameObject.Name);
            var labels = scene.All<Label>().Where(label => label.GameObject.Find<Localizer>() is not null).ToArray();
            Assert.Equal(["Catch me!", "A match!", "Check!", "Which language do you speak?"], Texts());
            game.Tap("fi");
            Assert.Equal(["Ota kiinni!", "Pelataan!", "Shakki!", "Mitä kieltä puhut?"], Texts());
            game.Wait(0.5);
            game.SavePicture("languages-3-finnish");
            game.ExpectNoFailures();

            string[] Texts() => [.. labels.Select(label => label.Text)];
        }
        using (var again = new TestGame(folder, AllContent.Install, AllGalleries.Install))
            Assert.Equal("fi", again.Game.Services.Get<LocaleManager>().CurrentLocaleUI.CultureName);
        Directory.Delete(folder, true);
    }

    [Theory]
    [InlineData(5, 1280, 720)]
    [InlineData(7, 1280, 720)]
    [InlineData(7, 640, 360)]
    [InlineData(7, 360, 640)]
    public void Language_menu_has_room_for_every_language(int count, int width, int height)
    {
        using var game = new TestGame(game =>
        {
            Glocale[] locales = [.. new[] { "en", "fr", "fi", "nb", "de", "sv", "da" }.Take(count)
                .Select(name => new Glocale(name) { DisplayName = CultureInfo.GetCultureInfo(name).NativeName, Flag = "interface/flags#en" })];
            game.Services.Bind(new LocaleSettings { Locales = locales, DefaultLocale = locales[0], DefaultLocaleUI = locales[0] });
            AllContent.Install(game);
        });
        game.Game.Display.Resize(width, height);
        game.Load(nameof(Title));
        game.RunOnMainThread(() => _ = game.Game.Services.Get<Screens>().Show(new LanguageMenu()));
        game.Wait(0.7);
        game.SavePicture($"languages-{count}-{width}x{height}");
        var menu = game.Game.Services.Get<Screens>().Open[^1].GameObject;
        var board = menu.AllBelow<Image>().Single(image => image.GameObject.Name == "Board");
        var buttons = menu.AllBelow<Button>().Where(button => !string.IsNullOrEmpty(button.Text)).ToArray();
        Assert.Equal(count, buttons.Length);
        var last = buttons[^1].ScreenPosition.Y + buttons[^1].Size.Y / 2 * board.Canvas!.PixelsPerUnit;
        var edge = board.ScreenPosition.Y + board.Size.Y / 2 * board.Canvas.PixelsPerUnit;
        Assert.True(last < edge && edge < height, $"The last button ends at {last:0}, the board at {edge:0}, the window at {height}.");
    }
}
