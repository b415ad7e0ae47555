using Pawnhollow.Localisation;

namespace Pawnhollow.Galleries;

/// <summary>The characters of the title screen talk in the selected language.</summary>
public sealed class LanguageGallery : SceneTemplate
{
    public override Task Prepare(Game game, IProgress<float> progress) => new Title().Prepare(game, progress);

    public override void Build(Scene scene)
    {
        new Title().Build(scene);
        scene.Add(new Canvas("Talk", -1)
        {
            Say("Battle.HuntTitle").At(Anchor.Bottom, -404, 275),
            Say("Battle.MatchTitle").At(Anchor.Bottom, 385, 435),
            Say("Battle.Check").At(Anchor.Bottom, 308, 350),
        });
    }

    private static Bubble Say(string key) => new(new Label(fontSize: 32).Localized(key), key);
}
