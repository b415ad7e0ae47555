namespace Pawnhollow;

/// <summary>The bar with the child's chess pieces.</summary>
public class ChessPieceMenuView : Component
{
    /// <summary>Shows or hides the buttons of the pieces that the child has.</summary>
    public virtual Task ShowActivePieces(bool value) => Task.CompletedTask;

    public ChessPieceView? GetChessPieceView(string id) => Thing.AllBelow<ChessPieceView>().FirstOrDefault(view => view.PieceId == id);
}
