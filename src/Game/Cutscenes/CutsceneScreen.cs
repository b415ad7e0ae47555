using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// A full-screen cutscene with a primary button that ends it. A touch shows a small button in a corner, so that it covers no character. After a
/// timeout it appears at full size, while the cutscene continues.
/// </summary>
public sealed class CutsceneScreen : Group
{
    /// <summary>Time in seconds after which the button works again, if the next scene has not appeared.</summary>
    private const double ClickTimeout = 10;

    /// <summary>
    /// Time in seconds without a touch elsewhere before the button works, so that a child who drums on the screen does not skip the cutscene.
    /// </summary>
    private const double TouchPause = 1;

    /// <summary>Maximum time in seconds after the timeout for which touches can keep the button closed.</summary>
    private const double MaxDelay = 4;

    private readonly CutsceneView view;
    private readonly double timeout;
    private readonly Action onContinue;
    private readonly PrimaryButton primaryButton;
    private double start = double.PositiveInfinity;
    private double unlockTime = double.PositiveInfinity;
    private bool isContinuing;
    private bool hasGrown;

    /// <param name="cutscene">The cutscene to play.</param>
    /// <param name="timeout">Time in seconds after which the button appears without a touch.</param>
    /// <param name="onContinue">Called when the button is clicked.</param>
    public CutsceneScreen(Cutscene cutscene, double timeout, Action onContinue) : base("Show")
    {
        (this.timeout, this.onContinue) = (timeout, onContinue);
        view = new CutsceneView(cutscene);
        // At its small size, the button does not pulse, because the player should rather see the cutscene.
        primaryButton = new PrimaryButton(() => _ = Run(Continue), ring: 124, name: "go on") { IsPrimary = false }.At(Anchor.TopRight, 46, 46);
        primaryButton.GameObject.Active = false;
        var anywhere = new DimLayer(ShowButton, "Anywhere") { Colour = InterfaceColours.Cream };
        anywhere.GameObject.Find<TouchArea>()!.Clicked += touch => view.Touch(touch.Position);
        this.Holding(anywhere, view, primaryButton);
    }

    private bool IsButtonShown => primaryButton.GameObject.Active;

    /// <summary>Plays the cutscene from the start.</summary>
    public Task Play()
    {
        start = Game.Clock.RealTime;
        return view.Play();
    }

    /// <summary>
    /// Shows the button. It works after a short pause, which begins again with each call. Once it works at its full size, it stays open.
    /// </summary>
    public void ShowButton()
    {
        if (hasGrown && primaryButton.Touchable) return;
        unlockTime = Math.Min(Game.Clock.RealTime + TouchPause, start + timeout + MaxDelay);
        if (!IsButtonShown) Grow(0);
    }

    /// <param name="from">Scale at the start. Not 0 for a visible button, because a touch may just have ended on it.</param>
    private void Grow(float from)
    {
        primaryButton.GameObject.Active = true;
        _ = Run(async () => await Tween(0.35, Ease.BackOut, t => primaryButton.GameObject.Scale = new Vector2(float.Lerp(from, 1, t))));
    }

    /// <summary>Locks the button after a click, because loading the next scene may take a while.</summary>
    private async Task Continue()
    {
        isContinuing = true;
        onContinue();
        await RealSeconds(ClickTimeout);
        isContinuing = false;
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        // After a click the button stays where it is until the next scene appears.
        if (!hasGrown && !isContinuing && Game.Clock.RealTime - start >= timeout) GrowToFullSize();
        // During the pause, touches on the button reach the layer behind it, which begins the pause again.
        primaryButton.Touchable = Game.Clock.RealTime >= unlockTime;
        primaryButton.Locked = isContinuing || !primaryButton.Touchable;
    }

    private void GrowToFullSize()
    {
        hasGrown = primaryButton.IsPrimary = true;
        if (!IsButtonShown) unlockTime = Game.Clock.RealTime + TouchPause;
        primaryButton.For(
            one => one.Sized(184, 184).At(Anchor.Middle, 357, -60),
            standard: one => one.Sized(150, 150).At(Anchor.BottomRight, 58, 58),
            portrait: one => one.Sized(200, 200).At(Anchor.Bottom, 0, 84));
        Grow(IsButtonShown ? 0.6f : 0);
    }
}
