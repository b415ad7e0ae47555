/*
 * Adapts a cutscene to the film player: the base class keeps the clock and playing state, while
 * the added view plays the scenes.
 */
namespace Pawnhollow.Family;

/// <summary>Plays a cutscene as a film.</summary>
public sealed class CutsceneVideo : VideoPlayer
{
    private readonly Cutscene cutscene;
    private readonly CutsceneView view;

    public CutsceneVideo(string address, Cutscene cutscene) : base(address)
    {
        this.cutscene = cutscene;
        Add(view = new CutsceneView(cutscene));
    }

    public override double Length => cutscene.Length;

    protected override Task Show() => view.Play();
}
