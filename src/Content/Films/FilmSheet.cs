namespace Pawnhollow.Content;

/// <summary>A film that covers the boards until the child goes on.</summary>
public sealed class FilmSheet : Sheet
{
    private readonly PuppetShow show;

    public FilmSheet(PuppetPlay play, double patience) : base("Film")
    {
        show = new PuppetShow(play, patience, Close);
        Page.Holding(show);
    }

    protected override float Music => 0;

    protected override async Task Come() => await show.Play();

    protected override Task Go() => Page.FadeTo(0, 0.4).EvenIfStopped();

    protected override void Escape() => show.Ask();

    protected override void TouchBeside() => show.Ask();
}
