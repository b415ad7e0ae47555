using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>Marks an enemy that moves around in the world, and saves where it stood after its last turn.</summary>
[Stored("BoardPieceEnemy")]
public sealed class BoardPieceEnemy : Component, ISaveCallbackReceiver
{
    [Stored("originalPosition")] private Vector2 originalPosition;
    [Stored("originalPositionInitialized")] private bool originalPositionInitialized;

    [Self] public BoardPiece BoardPiece { get; private set; } = null!;

    /// <summary>World position after the last turn that was completed.</summary>
    [Stored("validatedPosition")] public Vector2 ValidatedPosition { get; set; }

    /// <summary>Places the enemy at its saved position, or at its original one if no board is left at the saved one.</summary>
    public void OnAfterLoad()
    {
        if (!originalPositionInitialized) return;
        GameObject.WorldPosition = ValidatedPosition;
        if (GameObject.FindAbove<Board>()?.Root is not { } root) return;
        var board = root.GetContainer(Cell.At(ValidatedPosition));
        if (board is null)
        {
            Game.Log.Error(
                $"{this} was saved at {ValidatedPosition}, where there is no board. It returns to its first position {originalPosition}.");
            GameObject.WorldPosition = originalPosition;
            board = root.GetContainer(Cell.At(originalPosition)) ?? root;
        }
        BoardPiece.UpdateCellFromPosition();
        if (!BoardPiece.IsAwake || board.ContainsPiece(BoardPiece)) return;
        root.GetContainer(BoardPiece)?.RemovePiece(BoardPiece);
        board.AddPiece(BoardPiece);
    }

    protected override void OnStarted()
    {
        ValidatedPosition = GameObject.WorldPosition;
        if (originalPositionInitialized) return;
        originalPosition = ValidatedPosition;
        originalPositionInitialized = true;
    }
}
