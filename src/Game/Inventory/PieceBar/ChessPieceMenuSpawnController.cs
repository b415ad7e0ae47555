using System.Numerics;

namespace Pawnhollow;

/// <summary>Lets the child pull a piece out of its seat and hold it over the boards. Let go, it is gone again.</summary>
public sealed class ChessPieceMenuSpawnController(
    ChessPieceMenuView menu, IReadOnlyList<BoardPieceConfig> piecesConfig, Func<GameObject> spawnPoint) : IChessPieceMenuViewController
{
    /// <summary>The finger holds the piece by its head.</summary>
    private static readonly Vector2 Held = new(0, -0.5f);

    /// <summary>The mark on the ground below it.</summary>
    private static readonly Vector2 Ground = new(0, -1.5f);

    /// <summary>The pieces in the child's hands, with their marks, by the seats from which they come.</summary>
    private readonly Dictionary<ChessPieceView, (GameObject Piece, GameObject Mark)> held = [];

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
        one.Piece.WorldPosition = place + Held;
        one.Mark.WorldPosition = place + Ground;
    }

    public void OnEndDrag(ChessPieceView button, Vector2 place)
    {
        if (!held.Remove(button, out var one)) return;
        one.Piece.Destroy();
        one.Mark.Destroy();
    }
}
