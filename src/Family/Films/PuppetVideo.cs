namespace Pawnhollow.Family;

/// <summary>A film that our own puppets play.</summary>
public sealed class PuppetVideo : VideoPlayer
{
    private readonly PuppetPlay play;
    private readonly PuppetStage stage;

    public PuppetVideo(string address, PuppetPlay play) : base(address)
    {
        this.play = play;
        Add(stage = new PuppetStage(play));
    }

    public override double Length => play.Length;

    protected override Task Show() => stage.Play();
}
