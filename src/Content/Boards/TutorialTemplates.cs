using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>The few things that the hand shows a child on boards as soon as it needs them. Each is learnt once.</summary>
public static class TutorialTemplates
{
    public static void AddTo(Catalogue content)
    {
        content.Add<ObjectTemplate>("First step", FirstStep);
        content.Add<ObjectTemplate>("Lesson", Lesson);
    }

    /// <summary>Touch a square, and your piece goes there. Its settings "x" and "y" say which one, counted from the piece.</summary>
    private static GameObject FirstStep(PlacementContext placementContext)
    {
        var settings = placementContext.Plan.Settings;
        return new GameObject("First step", new TutorialMovePiece { CellToClick = new Cell(settings.Int("x", 1), settings.Int("y")) },
            new Saver(placementContext.StoredName));
    }

    /// <summary>Touch a piece in the bar, and you are that one. A child who comes to its cells as another piece learns it.</summary>
    private static GameObject Lesson(PlacementContext placementContext)
    {
        var cells = placementContext.Plan.Cells;
        PieceTutorial lesson = placementContext.Plan.Settings.Text("piece", "r") == "k"
            ? new TutorialKingBeach { Row = cells.Max(cell => cell.Y) + 1 }
            : new TutorialRookBeach();
        return new GameObject("Lesson", new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true },
            lesson, new InteractorTutorial(cells) { CancelOnExitSensor = true }, new Saver(placementContext.StoredName));
    }
}
