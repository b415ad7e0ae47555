using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>The tutorials on boards. A hand shows what to do as soon as the player needs it, until that is learnt.</summary>
public static class TutorialTemplates
{
    public static void AddTo(Catalogue content)
    {
        content.Add<ObjectTemplate>("First step", FirstStep);
        content.Add<ObjectTemplate>("Lesson", Lesson);
    }

    /// <summary>
    /// Teaches that the piece goes to a touched cell. The settings <c>x</c> and <c>y</c> tell which cell, relative to the piece.
    /// </summary>
    private static GameObject FirstStep(PlacementContext placementContext)
    {
        var settings = placementContext.Definition.Settings;
        return new GameObject("First step", new TutorialMovePiece { CellToClick = new Cell(settings.Int("x", 1), settings.Int("y")) },
            new Saver(placementContext.StoredName));
    }

    /// <summary>
    /// Teaches how to switch to another piece in the piece bar. Starts when the player comes to its cells as a different piece.
    /// </summary>
    private static GameObject Lesson(PlacementContext placementContext)
    {
        var cells = placementContext.Definition.Cells;
        PieceTutorial lesson = placementContext.Definition.Settings.Text("piece", "r") == "k"
            ? new TutorialKingBeach { Row = cells.Max(cell => cell.Y) + 1 }
            : new TutorialRookBeach();
        return new GameObject("Lesson", new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true },
            lesson, new InteractorTutorial(cells), new Saver(placementContext.StoredName));
    }
}
