/*
 * Lets a cutscene run as a film: Play in the base class awaits Show, so it completes when the
 * view's task does.
 */
namespace Pawnhollow.Family;

/// <summary>Plays a cutscene as a film.</summary>
public sealed class PuppetVideo : VideoPlayer
{
    private readonly Cutscene cutscene;
    private readonly CutsceneView view;

    public PuppetVideo(string address, Cutscene cutscene) : base(address)
    {
        this.cutscene = cutscene;
        Add(view = new CutsceneView(cutscene));
    }

    public override double Length => cutscene.Length;

    protected override Task Show() => view.Play();
}
