using System.Numerics;

namespace Pawnhollow;

/// <summary>Moves the player's pieces from their buttons in the piece bar to the battle board, one after the other.</summary>
public sealed class BoardPiecePopper : Component
{
    private const double FlightTime = 0.4;

    /// <summary>Seconds for which a button shrinks before its piece starts.</summary>
    private const double DuckingTime = 0.1;

    /// <summary>Volume of each voice, kept low because the next piece follows at once.</summary>
    private const float VolumeOfVoices = 0.5f;

    [Inject] private readonly AudioSystem audio = null!;
    [Inject(Optional = true)] private ChessPieceMenuView? menu = null;

    public AudioEvent? AudioPop { get; init; }

    /// <summary>Brings in the pieces one after the other. Completes when the last one has landed, while they still look happy.</summary>
    /// <param name="pieces">The player's pieces in the battle.</param>
    /// <param name="leader">The player's piece in the world. If a battle piece of the same type is beside it, it walks there and is
    /// replaced by that one.</param>
    public async Task PopPieces(IReadOnlyList<BoardPiece> pieces, BoardPiece? leader)
    {
        var own = leader is { IsAwake: true } && !leader.HasVanished ? pieces.FirstOrDefault(piece => IsNear(piece, leader)) : null;
        if (own is not null)
        {
            (own.GameObject.Scale, own.GameObject.Active) = (default, true);
            _ = own.Run(() => ReplaceLeader(leader!, own));
        }
        else if (leader.IfAlive() is { } far) _ = far.Run(() => far.Scale(to: 0, over: FlightTime / 2, Ease.BackIn));
        var heard = new HashSet<string>();
        foreach (var piece in pieces.Where(piece => piece != own))
        {
            await PopPiece(piece);
            // Play each voice once: three pawns together would be louder than the battle.
            if (heard.Add(piece.PieceName)) menu?.GetChessPieceView(piece.PieceName)?.Speak(VolumeOfVoices);
        }
        await Seconds(FlightTime);
        _ = Run(() => CalmDown(pieces));
    }

    private static bool IsNear(BoardPiece piece, BoardPiece leader) =>
        piece.PieceName == leader.PieceName && (piece.Cell - leader.Cell).Steps <= 1;

    private static async Task CalmDown(IReadOnlyList<BoardPiece> pieces)
    {
        await Seconds(1);
        foreach (var piece in pieces.Where(piece => piece is { IsAlive: true, Mood: Mood.Happy })) piece.Mood = Mood.Calm;
    }

    /// <summary>
    /// Walks the world piece to its battle piece and swaps them unnoticed. The world piece is hidden and returns to its own cell.
    /// </summary>
    private static async Task ReplaceLeader(BoardPiece leader, BoardPiece piece)
    {
        var entry = leader.Cell;
        await leader.Walk(piece.Cell);
        piece.GameObject.Scale = Vector2.One;
        leader.GameObject.Scale = default;
        leader.Cell = entry;
        leader.UpdatePositionFromCell();
    }

    /// <summary>Sends a piece from its button to its cell; without a button, it grows there. Completes once it has started.</summary>
    private async Task PopPiece(BoardPiece piece)
    {
        var button = menu?.GetChessPieceView(piece.PieceName)?.GameObject;
        if (button is not null)
        {
            _ = Run(() => Duck(button));
            await Seconds(DuckingTime);
        }
        piece.GameObject.Active = true;
        piece.Mood = Mood.Happy;
        audio.PlayAtCamera(AudioPop);
        _ = piece.Run(() => piece.Scale(to: 1, over: FlightTime, Ease.QuadOut, from: 0));
        if (button is null) return;
        var place = piece.GameObject.WorldPosition;
        _ = piece.Run(() => piece.MoveInWorld(place, over: FlightTime, Ease.QuadOut, from: button.WorldPosition));
    }

    /// <summary>Shrinks a button for a moment. Always restores its size, even if the battle is left meanwhile.</summary>
    private static async Task Duck(GameObject button)
    {
        try
        {
            await button.Scale(to: 0.5f, over: DuckingTime, Ease.QuadOut);
            await button.Scale(to: 1, over: 0.45, Ease.BounceOut);
        }
        finally
        {
            if (button.IsAlive) button.Scale = Vector2.One;
        }
    }
}
