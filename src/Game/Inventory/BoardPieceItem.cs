namespace Pawnhollow;

/// <summary>An item that lies on a board until a piece steps on it or takes it.</summary>
public class BoardPieceItem : BoardPieceInteractor
{
    public Item? Item { get; set; }

    public bool Picked { get; set; }

    /// <summary>Lets it be picked up again.</summary>
    public void ResetPickedState() => Picked = false;
}
