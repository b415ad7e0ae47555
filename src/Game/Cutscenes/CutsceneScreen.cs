using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// A film as a child sees it: a touch anywhere brings the flower at once, and the film goes on behind it. At the end it comes by itself. It
/// stays, and leads on.
/// </summary>
public sealed class CutsceneScreen : Group
{
    /// <summary>After so many seconds nothing comes any more, and the child can try again.</summary>
    private const double LongestWait = 10;

    private readonly CutsceneView view;
    private readonly double timeout;
    private readonly Action goOn;
    private readonly PrimaryButton primaryButton;
    private double start = double.PositiveInfinity;

    /// <param name="cutscene">What is played.</param>
    /// <param name="timeout">After so many seconds the flower opens by itself.</param>
    /// <param name="goOn">Where it leads.</param>
    public CutsceneScreen(Cutscene cutscene, double timeout, Action goOn) : base("Show")
    {
        (this.timeout, this.goOn) = (timeout, goOn);
        view = new CutsceneView(cutscene);
        primaryButton = new PrimaryButton(() => _ = Run(GoOn), name: "go on").For(
            one => one.Sized(184, 184).At(Anchor.Middle, 357, -60),
            standard: one => one.Sized(150, 150).At(Anchor.BottomRight, 58, 58),
            portrait: one => one.Sized(200, 200).At(Anchor.Bottom, 0, 84));
        primaryButton.GameObject.Active = false;
        var anywhere = new DimLayer(Ask, "Anywhere") { Colour = InterfaceColours.Cream };
        anywhere.GameObject.Find<TouchArea>()!.Clicked += touch => view.Touch(touch.Position);
        this.Holding(anywhere, view, primaryButton);
    }

    /// <summary>Whether the child can go on.</summary>
    public bool IsAsking => primaryButton.GameObject.Active;

    /// <summary>Plays it from its beginning.</summary>
    public Task Play()
    {
        start = Game.Clock.RealTime;
        return view.Play();
    }

    /// <summary>Brings the flower.</summary>
    public void Ask()
    {
        if (IsAsking) return;
        primaryButton.GameObject.Active = true;
        primaryButton.IsClosed = false;
        _ = Run(async () => await Tween(0.35, Ease.BackOut, t => primaryButton.GameObject.Scale = new Vector2(t)));
    }

    /// <summary>One touch is enough, however long it takes until something comes.</summary>
    private async Task GoOn()
    {
        primaryButton.IsClosed = true;
        goOn();
        await RealSeconds(LongestWait);
        primaryButton.IsClosed = false;
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        if (Game.Clock.RealTime - start >= timeout) Ask();
    }
}
