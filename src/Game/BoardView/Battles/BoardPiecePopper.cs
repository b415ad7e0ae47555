using System.Numerics;

namespace Pawnhollow;

/// <summary>Lets the child's pieces fly from their buttons to their places, one after the other.</summary>
public sealed class BoardPiecePopper : Component
{
    private const double FlightTime = 0.4;

    /// <summary>Before a piece sets off, its button ducks.</summary>
    private const double DuckingTime = 0.1;

    /// <summary>How much one hears of each voice, since the next piece follows at once.</summary>
    private const float VolumeOfVoices = 0.5f;

    [Inject(Optional = true)] private AudioSystem? audio = null;
    [Inject(Optional = true)] private ChessPieceMenuView? menu = null;

    public AudioEvent? AudioPop { get; init; }

    /// <summary>Ends when the last of them has landed, not when all have rejoiced.</summary>
    /// <param name="pieces">Who comes to fight.</param>
    /// <param name="leader">The child's piece in the world. It steps into the place of the one among them that it is.</param>
    public async Task PopPieces(IReadOnlyList<BoardPiece> pieces, BoardPiece? leader)
    {
        var own = leader is { IsAwake: true } && !leader.HasVanished ? pieces.FirstOrDefault(piece => IsNear(piece, leader)) : null;
        if (own is not null)
        {
            (own.GameObject.Scale, own.GameObject.Active) = (default, true);
            _ = own.Run(() => TakePlace(leader!, own));
        }
        else if (leader.IfAlive() is { } far) _ = far.Run(() => far.Scale(to: 0, over: FlightTime / 2, Ease.BackIn));
        var heard = new HashSet<string>();
        foreach (var piece in pieces.Where(piece => piece != own))
        {
            await PopPiece(piece);
            // Three pawns at once would be louder than the fight.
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

    /// <summary>Lets the leader walk to a piece, which takes part in the battle in its place. The child does not see the change.</summary>
    private static async Task TakePlace(BoardPiece leader, BoardPiece piece)
    {
        var entry = leader.Cell;
        await leader.Walk(piece.Cell);
        piece.GameObject.Scale = Vector2.One;
        leader.GameObject.Scale = default;
        leader.Cell = entry;
        leader.UpdatePositionFromCell();
    }

    /// <summary>Ends as soon as the piece has set off. One without a button is simply there.</summary>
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
        audio?.PlayAtCamera(AudioPop);
        _ = piece.Run(() => piece.Scale(to: 1, over: FlightTime, Ease.QuadOut, from: 0));
        if (button is null) return;
        var place = piece.GameObject.WorldPosition;
        _ = piece.Run(() => piece.MoveInWorld(place, over: FlightTime, Ease.QuadOut, from: button.WorldPosition));
    }

    /// <summary>Also when the battle is left meanwhile, the button is as large as before in the end.</summary>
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
