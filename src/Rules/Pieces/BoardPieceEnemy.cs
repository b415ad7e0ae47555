using System.Numerics;

namespace Pawnhollow.Rules;

/// <summary>Marks an enemy that moves around in the world, and saves where it stood after its last turn.</summary>
[Stored("BoardPieceEnemy")]
public sealed class BoardPieceEnemy : Component, ISaveCallbackReceiver
{
    [Self] private readonly BoardPiece piece = null!;

    /// <summary>World position after the last turn that was completed.</summary>
    [Stored("validatedPosition")] private Vector2 validatedPosition;
    [Stored("originalPosition")] private Vector2 originalPosition;
    [Stored("originalPositionInitialized")] private bool originalPositionInitialized;

    /// <summary>Places the enemy at its saved position, or at its original one if no board is left at the saved one.</summary>
    public void OnAfterLoad()
    {
        if (!originalPositionInitialized) return;
        GameObject.WorldPosition = validatedPosition;
        if (GameObject.FindAbove<Board>()?.Root is not { } root) return;
        var board = root.GetContainer(Cell.At(validatedPosition));
        if (board is null)
        {
            Game.Log.Error(
                $"{this} was saved at {validatedPosition}, where there is no board. It returns to its first position {originalPosition}.");
            GameObject.WorldPosition = originalPosition;
            board = root.GetContainer(Cell.At(originalPosition)) ?? root;
        }
        piece.UpdateCellFromPosition();
        if (!piece.IsAwake || board.ContainsPiece(piece)) return;
        root.GetContainer(piece)?.RemovePiece(piece);
        board.AddPiece(piece);
    }

    /// <summary>Sets the position to be saved. An enemy that is still moving counts as arrived.</summary>
    public void ValidatePosition() => validatedPosition = piece.Cell.Centre;

    protected override void OnStarted()
    {
        validatedPosition = GameObject.WorldPosition;
        if (originalPositionInitialized) return;
        originalPosition = validatedPosition;
        originalPositionInitialized = true;
    }
}
