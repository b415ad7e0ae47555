using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>The upper left corner of the HUD: the counters of coins and crowns.</summary>
public sealed class HudCounters : Component
{
    /// <summary>Opacity of a counter in front of the player's piece.</summary>
    private const float TranslucentOpacity = 0.2f;

    /// <summary>Offset from the middle of a cell to the face of the piece on it, in units.</summary>
    private static readonly Vector2 FaceOffset = new(0, 0.6f);

    private readonly HudState state;

    [Inject] private readonly CameraSystem camera = null!;
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject] private readonly Surroundings around = null!;
    [Inject(Optional = true)] private readonly BoardSequence? sequence = null;

    public HudCounters(Catalogue content, HudState state)
    {
        this.state = state;
        Coins = new InventoryItemCounterView(content.Get<Item>("coin"), "coin-tray", 240, 5)
        {
            Full = "place-coin",
            Empty = "place-empty",
            Roll = "place-ten",
            PlaceSize = new SKSize(22, 24),
            Places = 10,
            Counted = new AudioEvent("effects/clink-1"),
        }.Holding(new Image("place-coin").Sized(46, 50).At(Anchor.Left, 17, 3)).At(Anchor.TopLeft, 28, 28);
        Crowns = CreateCrownCounter(content).For(crowns => crowns.At(Anchor.TopLeft, 28 + Coins.Width + 16, 28),
            portrait: crowns => crowns.At(Anchor.TopLeft, 28, 122));
        // The coin counter gets wider with more coins.
        Coins.SizeChanged += Crowns.Rearrange;
    }

    public InventoryItemCounterView Coins { get; }

    public InventoryItemCounterView Crowns { get; }

    public static InventoryItemCounterView CreateCrownCounter(Catalogue content) => new(content.Get<Item>("crown"), "tray", 262, 0)
    {
        Full = "place-crown",
        Empty = "place-no-crown",
        PlaceSize = new SKSize(40, 28),
        Counted = new AudioEvent("effects/clink-2"),
    };

    /// <summary>Hides both in a battle, to make room for its banner and its exit. A shop needs only the coins.</summary>
    protected override void LateUpdate()
    {
        Update(Coins, isHidden: state.IsFighting);
        Update(Crowns, isHidden: state.IsFighting || state.IsShopOpen);
        // The banner or the map would hide the sun, so it moves to the place of the counters.
        around.IsSunOnLeft = state.IsFighting || sequence is { IsMapOpen: true };
    }

    /// <summary>
    /// Makes a counter translucent in front of the player's piece. Touches go through it there, and while the camera moves to another
    /// board, because the player means the cell below.
    /// </summary>
    private void Update(Element counter, bool isHidden)
    {
        var coversPiece = CoversPlayerPiece(counter);
        counter.Touchable = !isHidden && !coversPiece && !camera.Director.IsBlending;
        counter.FadeTowards(isHidden ? 0 : coversPiece ? TranslucentOpacity : 1);
    }

    private bool CoversPlayerPiece(Element counter)
    {
        if (players.Player is not { } player || Game.Display.Camera is not { } view) return false;
        var distance = Vector2.Abs(view.ToScreen(player.GameObject.WorldPosition + FaceOffset) - counter.ScreenPosition)
            / counter.Canvas!.PixelsPerUnit;
        return distance.X < counter.Width / 2 && distance.Y < counter.Height / 2;
    }
}
