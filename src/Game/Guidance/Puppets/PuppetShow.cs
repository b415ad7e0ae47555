using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// A film as a child sees it: a touch anywhere brings the flower at once, and the film goes on behind it. At the end it comes by itself. It
/// stays, and leads on.
/// </summary>
public sealed class PuppetShow : Group
{
    /// <summary>After so many seconds nothing comes any more, and the child can try again.</summary>
    private const double LongestWait = 10;

    private readonly PuppetStage stage;
    private readonly double patience;
    private readonly Action goOn;
    private readonly Flower flower;
    private double start = double.PositiveInfinity;

    /// <param name="play">What is played.</param>
    /// <param name="patience">After so many seconds the flower opens by itself.</param>
    /// <param name="goOn">Where it leads.</param>
    public PuppetShow(PuppetPlay play, double patience, Action goOn) : base("Show")
    {
        (this.patience, this.goOn) = (patience, goOn);
        stage = new PuppetStage(play);
        flower = new Flower(() => _ = Run(GoOn), name: "go on").For(
            one => one.Sized(184, 184).At(Anchor.Middle, 357, -60),
            square: one => one.Sized(150, 150).At(Anchor.BottomRight, 58, 58),
            upright: one => one.Sized(200, 200).At(Anchor.Bottom, 0, 84));
        flower.Thing.Active = false;
        var anywhere = new Veil(Ask, "Anywhere") { Colour = InterfaceColours.Cream };
        anywhere.Thing.Find<TouchArea>()!.Clicked += touch => stage.Touch(touch.Position);
        this.Holding(anywhere, stage, flower);
    }

    /// <summary>Whether the child can go on.</summary>
    public bool IsAsking => flower.Thing.Active;

    /// <summary>Plays it from its beginning.</summary>
    public Task Play()
    {
        start = Game.Clock.RealTime;
        return stage.Play();
    }

    /// <summary>Brings the flower.</summary>
    public void Ask()
    {
        if (IsAsking) return;
        flower.Thing.Active = true;
        flower.IsBud = false;
        _ = Run(async () => await Tween(0.35, Ease.BackOut, t => flower.Thing.Scale = new Vector2(t)));
    }

    /// <summary>One touch is enough, however long it takes until something comes.</summary>
    private async Task GoOn()
    {
        flower.IsBud = true;
        goOn();
        await RealSeconds(LongestWait);
        flower.IsBud = false;
    }

    protected override void LateStep()
    {
        base.LateStep();
        if (Game.Clock.RealTime - start >= patience) Ask();
    }
}
