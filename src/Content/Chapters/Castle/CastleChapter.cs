namespace Pawnhollow.Content;

/// <summary>The last chapter: twelve boards that lead into a fortress. The last three are battles.</summary>
public sealed class CastleChapter : Chapter
{
    public CastleChapter() : base("boards/castle.tmx", Castle.Landscape) => Horizon = [new("fortress")];

    public override void Build(Scene scene)
    {
        base.Build(scene);
        var fortress = scene.Find<Fortress>()!;
        // The last crown is given only once. The film of the ending takes the place of its celebration.
        var celebration = scene.Find<CrownCelebration>()!;
        celebration.Finale = () => fortress.FinalBattle.IsWon ? new CutsceneSheet(Ending.Play(), Ending.Timeout) : null;
        // A tap at the flying crown would start the final battle again, and the film would have to wait for its end.
        scene.Find<InteractorLaunchBattle>()!.CanLaunch = () => !fortress.FinalBattle.IsWon || !celebration.IsDue;
    }
}
