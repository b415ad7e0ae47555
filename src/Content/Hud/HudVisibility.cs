using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Fades out HUD controls where they are in the way: in a battle, inside a building, and in front of the player's piece.</summary>
public sealed class HudVisibility(GameHud hud, Surroundings around) : Component
{
    [Inject] private readonly CameraSystem camera = null!;
    [Inject] private readonly BoardSequence sequence = null!;
    [Inject] private readonly PlayerPieceSystem players = null!;

    /// <summary>Opacity of a counter in front of the player's piece.</summary>
    private const float TranslucentOpacity = 0.2f;

    /// <summary>Offset from the middle of a cell to the face of the piece on it, in units.</summary>
    private static readonly Vector2 FaceOffset = new(0, 0.6f);

    private readonly Dictionary<Element, float> opacities = [];
    private BattleRuler[] battles = [];
    private BattlePresenter[] presenters = [];
    private bool areCountersHidden;
    private bool isMapHidden;
    private bool isBarHidden;

    private bool IsBarEmpty => Array.Exists(presenters, presenter => presenter.IsOpen);

    /// <summary>Whether a battle board is still in use. After a victory it is, until the pieces are back in their slots.</summary>
    private bool IsBattleOpen => Array.Exists(battles,
        battle => battle.BattleBoard.Controller is { Enabled: true, CurrentState: not BoardController.State.StandingBy });

    private bool IsFighting => IsBarEmpty
        || Array.Exists(battles, battle => battle.BattleBoard.Controller is { CurrentState: BoardController.State.SettingUp });

    protected override void OnStarted()
    {
        battles = [.. GameObject.Scene.All<BattleRuler>(includeInactive: true)];
        presenters = [.. GameObject.Scene.All<BattlePresenter>(includeInactive: true)];
    }

    protected override void Update()
    {
        // Make room for the banner and the exit of a battle.
        areCountersHidden = IsFighting;
        UpdateCounter(hud.Coins);
        UpdateCounter(hud.Crowns);
        // No map inside a building: the landscape is not visible from there.
        SetHidden(ref isMapHidden, areCountersHidden || around.IsInside, hud.MapButton, hud.HelpSwitch);
        // The banner or the map would hide the sun, so it moves to the place of the counters.
        around.IsSunOnLeft = areCountersHidden || sequence.IsMapOpen;
        // The piece bar and the bag are hidden when all pieces have left them, and return after the battle.
        SetHidden(ref isBarHidden, IsBarEmpty || isBarHidden && IsBattleOpen, hud.Pieces, hud.Bag);
    }

    /// <summary>
    /// Sets the opacity of a counter. Touches go through it in front of the player's piece, where it is translucent, and while the camera
    /// moves to another board, because the player means the cell below.
    /// </summary>
    private void UpdateCounter(Element counter)
    {
        var coversPiece = CoversPlayerPiece(counter);
        counter.Touchable = !coversPiece && !camera.Director.IsBlending;
        var opacity = areCountersHidden ? 0 : coversPiece ? TranslucentOpacity : 1;
        if (opacities.GetValueOrDefault(counter, 1) == opacity) return;
        opacities[counter] = opacity;
        _ = counter.FadeTo(opacity, 0.25);
    }

    private bool CoversPlayerPiece(Element counter)
    {
        if (players.Player.IfAlive() is not { } player || Game.Display.Camera is not { } view) return false;
        var distance = Vector2.Abs(view.ToScreen(player.GameObject.WorldPosition + FaceOffset) - counter.ScreenPosition) / hud.Canvas.PixelsPerUnit;
        return distance.X < counter.Width / 2 && distance.Y < counter.Height / 2;
    }

    private static void SetHidden(ref bool wasHidden, bool isHidden, params ReadOnlySpan<Element> elements)
    {
        if (wasHidden == isHidden) return;
        wasHidden = isHidden;
        foreach (var element in elements) _ = element.FadeTo(isHidden ? 0 : 1, 0.25);
    }
}
