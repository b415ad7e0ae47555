namespace Pawnhollow.Content;

/// <summary>
/// The first chapter: nine boards along a beach, from the octopus in its pool to the gate behind which the rabbit knocks.
/// </summary>
public sealed class BeachChapter : Chapter
{
    public BeachChapter() : base("boards/beach.tmx", Beach.Landscape) => Horizon = [new("lighthouse", 7), new("meadow")];

    public override void Build(Scene scene)
    {
        base.Build(scene);
        scene.Add(new GameObject("Swimmers", new SwimmerRestorer()));
    }
}
