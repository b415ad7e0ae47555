using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// While the child fights, counters and map make room for the banner and for the way out. The bar and the bag follow as soon as all pieces have
/// come out of them, and are there again when the battle is over. While the view moves to another board, a child who quickly touches a counter
/// means the square below it. Who stands behind one is seen through it. The sun comes out where the counters were when the banner or the map
/// would hide it.
/// </summary>
public sealed class HudVisibility(GameHud hud, Surroundings around) : Component
{
    [Inject] private readonly CameraSystem camera = null!;
    [Inject] private readonly BoardSequence sequence = null!;
    [Inject] private readonly PlayerPieceSystem players = null!;

    /// <summary>How much is left of a counter behind which the child's piece stands.</summary>
    private const float Glass = 0.2f;

    /// <summary>The face of a piece, above the middle of its square, in units.</summary>
    private static readonly Vector2 Face = new(0, 0.6f);

    private readonly Dictionary<Element, float> shown = [];
    private BattleRuler[] battles = [];
    private BattlePresenter[] stages = [];
    private bool areResting;
    private bool isMapResting;
    private bool isBarResting;

    private bool IsBarEmpty => Array.Exists(stages, presenter => presenter.IsOpen);

    /// <summary>
    /// Whether play on a field of battle has yet to end. After a victory that takes until the pieces are back in their seats.
    /// </summary>
    private bool IsBattleOpen => Array.Exists(battles,
        battle => battle.BattleBoard.Controller is { Enabled: true, CurrentState: not BoardController.State.StandingBy });

    private bool IsFighting => IsBarEmpty
        || Array.Exists(battles, battle => battle.BattleBoard.Controller is { CurrentState: BoardController.State.SettingUp });

    protected override void OnStarted()
    {
        battles = [.. GameObject.Scene.All<BattleRuler>(includeInactive: true)];
        stages = [.. GameObject.Scene.All<BattlePresenter>(includeInactive: true)];
    }

    protected override void Update()
    {
        areResting = IsFighting;
        Look(hud.Coins);
        Look(hud.Crowns);
        // From a house one doesn't see the land.
        Rest(ref isMapResting, areResting || around.IsInside, hud.MapButton, hud.HelpSwitch);
        around.IsSunAside = areResting || sequence.IsMapOpen;
        Rest(ref isBarResting, IsBarEmpty || isBarResting && IsBattleOpen, hud.Pieces, hud.Bag);
    }

    /// <summary>Through a counter before a piece's face one sees and touches what lies behind it.</summary>
    private void Look(Element counter)
    {
        var isBefore = IsBeforePiece(counter);
        counter.Touchable = !isBefore && !camera.Director.IsBlending;
        var opacity = areResting ? 0 : isBefore ? Glass : 1;
        if (shown.GetValueOrDefault(counter, 1) == opacity) return;
        shown[counter] = opacity;
        _ = counter.FadeTo(opacity, 0.25);
    }

    private bool IsBeforePiece(Element counter)
    {
        if (players.Player.IfAlive() is not { } player || Game.Display.Camera is not { } view) return false;
        var away = Vector2.Abs(view.ToScreen(player.GameObject.WorldPosition + Face) - counter.ScreenPosition) / hud.Canvas.PixelsPerUnit;
        return away.X < counter.Width / 2 && away.Y < counter.Height / 2;
    }

    private static void Rest(ref bool before, bool now, params ReadOnlySpan<Element> elements)
    {
        if (before == now) return;
        before = now;
        foreach (var element in elements) _ = element.FadeTo(now ? 0 : 1, 0.25);
    }
}
