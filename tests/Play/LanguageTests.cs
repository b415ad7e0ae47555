using Pawnhollow.Content;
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
}
