namespace Pawnhollow.Content;

/// <summary>The last chapter: eight boards round a fortress, and three fights inside it.</summary>
public sealed class CastleChapter : Chapter
{
    public CastleChapter() : base("boards/castle.tmx", Castle.Landscape) => Horizon = [new("fortress")];

    public override void Build(Scene scene)
    {
        base.Build(scene);
        var fortress = scene.Find<Fortress>()!;
        // Its crown is given only once, and is not celebrated by itself.
        scene.Find<CrownCelebration>()!.Finale = () => fortress.FinalBattle.IsWon ? new CutsceneSheet(Ending.Play(), Ending.Timeout) : null;
    }
}
