using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>
/// The button in the corner of every board and what lies behind it. The game rests while it is open. It closes by the flower, the
/// button, Escape or a touch on the paper.
/// </summary>
public sealed class PlayMenu : Group
{
    /// <summary>How much of the music is left meanwhile.</summary>
    private const float MusicAtRest = 0.4f;

    private readonly Button button;
    private readonly Cover paper;
    private readonly Image board;
    private readonly Button leave;
    private readonly Toggle sound;
    private readonly Toggle music;

    [Inject] private readonly SceneSystem scenes = null!;
    [Inject] private readonly SoundSettings settings = null!;
    [Inject] private readonly AudioSystem audio = null!;

    private Routine? movement;
    private IDisposable? rest;
    private IDisposable? quiet;

    public PlayMenu() : base("Menu")
    {
        leave = new Button(icon: "leave").Twice(Leave);
        var home = new Button(icon: "home").Twice(GoHome, () => Battle is not null);
        sound = new Toggle(icon: "sound", changed: isOn => settings.Sound = isOn);
        music = new Toggle(icon: "music", changed: isOn => settings.Music = isOn);
        Add(paper = new Cover(Toggle));
        Add(board = new Image("panel", "Board") { Solid = true }.Sized(540, 424).At(Anchor.Middle, 0, -8).Holding(
            new Image("sprig").Sized(76, 40).At(Anchor.TopLeft, -22, -15),
            new Image("sprig").Sized(76, 40).At(Anchor.TopRight, -22, -15),
            new Flower(Toggle, 168, name: "go on").At(Anchor.Top, 0, 54),
            leave.Sized(84, 88).At(Anchor.BottomLeft, 42, 41),
            home.Sized(84, 88).At(Anchor.BottomLeft, 150, 41),
            sound.Sized(84, 88).At(Anchor.BottomRight, 150, 41),
            music.Sized(84, 88).At(Anchor.BottomRight, 42, 41)).With(new KeyTaker(Key.Escape, Toggle)));
        Add(button = new Button(icon: "menu", clicked: Toggle).At(Anchor.TopRight, 28, 27));
        paper.Thing.Active = board.Thing.Active = false;
    }

    /// <summary>Escape opens it when nothing else is open that the key could close.</summary>
    public Thing OpeningKey => new("Menu key", new KeyTaker(Key.Escape, Toggle));

    public bool IsOpen => board.Thing.Active;

    /// <summary>The fight that the child could leave.</summary>
    private BattleRuler? Battle => Game.Scenes.All<BattleRuler>().FirstOrDefault(battle => battle.IsFought);

    /// <summary>Not while another screen covers the button.</summary>
    public void Toggle()
    {
        if (!Touchable) return;
        movement?.Stop();
        movement = Run(IsOpen && button.StaysDown ? Close : Open);
    }

    protected override void Destroyed() => GoOn();

    private void GoOn()
    {
        quiet?.Dispose();
        rest?.Dispose();
        rest = quiet = null;
    }

    private async Task Open()
    {
        rest ??= Game.Clock.Rest();
        leave.Locked = Battle is null;
        sound.SetQuietly(settings.Sound);
        music.SetQuietly(settings.Music);
        paper.Thing.Active = board.Thing.Active = button.StaysDown = true;
        paper.Opacity = 0;
        Game.Sounds.Play("open");
        quiet ??= audio.Soften(MusicAtRest, over: 0.3);
        await All(paper.FadeTo(1).AsTask(), board.GrowFrom(button).AsTask());
    }

    private async Task Close()
    {
        button.StaysDown = false;
        Game.Sounds.Play("close");
        await All(paper.FadeTo(0).AsTask(), board.ShrinkInto(button).AsTask());
        paper.Thing.Active = board.Thing.Active = false;
        GoOn();
    }

    private void Leave()
    {
        Battle?.Leave();
        Toggle();
    }

    private void GoHome() => _ = scenes.LoadScene(nameof(Title));
}
