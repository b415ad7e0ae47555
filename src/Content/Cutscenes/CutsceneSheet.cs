namespace Pawnhollow.Content;

/// <summary>Shows a cutscene over the board until the player goes on.</summary>
public sealed class CutsceneSheet : Sheet
{
    private readonly CutsceneScreen screen;

    public CutsceneSheet(Cutscene cutscene, double timeout) : base("Film")
    {
        screen = new CutsceneScreen(cutscene, timeout, Close);
        Page.Holding(screen);
    }

    protected override float MusicVolume => 0;

    protected override async Task AnimateIn() => await screen.Play();

    protected override Task AnimateOut() => Page.FadeTo(0, 0.4).Completed();

    protected override void Escape() => screen.ShowButton();

    protected override void OnTapOutside() => screen.ShowButton();
}
