using System.Numerics;

namespace Pawnhollow;

/// <summary>Lets the player drag a piece out of the piece bar over the boards. The piece disappears on release.</summary>
public sealed class ChessPieceMenuSpawnController(
    ChessPieceMenuView menu, IReadOnlyList<BoardPieceConfig> piecesConfig, Func<GameObject> spawnPoint) : IChessPieceMenuViewController
{
    /// <summary>Offset from the touch to the piece, so that the finger holds its head.</summary>
    private static readonly Vector2 PieceOffset = new(0, -0.5f);

    /// <summary>Offset from the touch to the marker on the ground below the piece.</summary>
    private static readonly Vector2 MarkerOffset = new(0, -1.5f);

    /// <summary>The dragged pieces with their markers, by the slot from which they come.</summary>
    private readonly Dictionary<ChessPieceView, (GameObject Piece, GameObject Mark)> held = [];

    /// <summary>Begins to handle the touches of the piece bar.</summary>
    public void Plug() => menu.AddController(this);

    public void UnPlug() => menu.RemoveController(this);

    public void OnBeginDrag(ChessPieceView button, Vector2 place)
    {
        if (piecesConfig.FirstOrDefault(config => config.PieceName == button.PieceId) is not { } config) return;
        var piece = new GameObject(button.PieceId) { Scale = new Vector2(1.5f) };
        foreach (var part in config.Body()) piece.Add(part);
        if (piece.Descendant("Shadow") is { } shadow) shadow.Active = false;
        foreach (var visual in piece.AllBelow<Visual>(includeInactive: true)) visual.Layer = "UI";
        var mark = spawnPoint();
        held[button] = (piece, mark);
        menu.GameObject.Scene.Add(mark);
        menu.GameObject.Scene.Add(piece);
        if (piece.FindBelow<BoardPieceAnimator>() is { } animator) animator.Mood = Mood.Angry;
        OnDrag(button, place);
    }

    public void OnDrag(ChessPieceView button, Vector2 place)
    {
        if (!held.TryGetValue(button, out var one)) return;
        one.Piece.WorldPosition = place + PieceOffset;
        one.Mark.WorldPosition = place + MarkerOffset;
    }

    public void OnEndDrag(ChessPieceView button, Vector2 place)
    {
        if (!held.Remove(button, out var one)) return;
        one.Piece.Destroy();
        one.Mark.Destroy();
    }
}
