using System.Numerics;
using Pawnhollow.Scenes;

namespace Pawnhollow.Content;

/// <summary>The menu in play: continue, go home, leave the battle, and turn sound and music on or off.</summary>
public sealed class PlayMenu : Sheet
{
    private readonly Button button;
    private readonly Image panel;
    private readonly Button leaveButton;
    private readonly Toggle sound;
    private readonly Toggle music;

    [Inject] private readonly SceneSystem scenes = null!;
    [Inject] private readonly SoundSettings settings = null!;
    [Inject] private readonly IAppContextServiceLayer layer = null!;

    public PlayMenu() : base("Menu")
    {
        leaveButton = new Button(icon: "leave").RequireSecondTap(Resign);
        var home = new Button(icon: "home").RequireSecondTap(GoHome, () => Battle is not null);
        sound = new Toggle(icon: "sound", changed: isOn => settings.Sound = isOn);
        music = new Toggle(icon: "music", changed: isOn => settings.Music = isOn);
        panel = new Image("panel", "Board") { Solid = true }.Sized(540, 424).At(Anchor.Middle, 0, -8).Holding(
            new Image("sprig").Sized(76, 40).At(Anchor.TopLeft, -22, -15),
            new Image("sprig").Sized(76, 40).At(Anchor.TopRight, -22, -15),
            new PrimaryButton(RequestClose, 168, name: "go on").At(Anchor.Top, 0, 54),
            leaveButton.Sized(84, 88).At(Anchor.BottomLeft, 42, 41),
            home.Sized(84, 88).At(Anchor.BottomLeft, 150, 41),
            sound.Sized(84, 88).At(Anchor.BottomRight, 150, 41),
            music.Sized(84, 88).At(Anchor.BottomRight, 42, 41));
        button = MakeButton(RequestClose);
        button.KeepPressed = true;
        Page.Holding(panel, button);
    }

    protected override float MusicVolume => 0.4f;

    /// <summary>The running battle, which the player could leave.</summary>
    private BattleRuler? Battle => Game.Scenes.All<BattleRuler>().FirstOrDefault(battle => battle.IsRunning);

    /// <summary>Creates the button that opens the menu. The open menu shows the same button in the same place.</summary>
    public static Button MakeButton(Action clicked) => new Button(icon: "menu", clicked: clicked).At(CornerLayout.Menu);

    protected override void OnCreated()
    {
        base.OnCreated();
        leaveButton.Locked = Battle is null && !layer.HasOtherGames;
        // Without a battle to leave, this button leads to the other games.
        if (Battle is null && layer.HasOtherGames) leaveButton.Add(MakeGlobe());
        sound.SetQuietly(settings.Sound);
        music.SetQuietly(settings.Music);
    }

    protected override async Task AnimateIn() => await panel.GrowFrom(button);

    protected override async Task AnimateOut()
    {
        button.KeepPressed = false;
        await panel.ShrinkInto(button);
    }

    private void Resign()
    {
        if (Battle is { } battle) battle.Leave();
        else layer.GoToAppsHub();
        Close();
    }

    private static Group MakeGlobe()
    {
        var world = OtherGamesButton.MakeBall().At(Anchor.BottomRight, 10, 14);
        (world.Touchable, world.GameObject.Scale) = (false, new Vector2(0.62f));
        return world;
    }

    private void GoHome() => _ = scenes.LoadScene(layer.HomeScene);
}
