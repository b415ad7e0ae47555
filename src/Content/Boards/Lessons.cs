using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>The few things that the hand shows a child on boards as soon as it needs them. Each is learnt once.</summary>
public static class Lessons
{
    public static void AddTo(Catalogue content)
    {
        content.Add<ThingTemplate>("First step", FirstStep);
        content.Add<ThingTemplate>("Lesson", Lesson);
    }

    /// <summary>Touch a square, and your piece goes there. Its settings "x" and "y" say which one, counted from the piece.</summary>
    private static Thing FirstStep(Placement placement)
    {
        var settings = placement.Plan.Settings;
        return new Thing("First step", new TutorialMovePiece { CellToClick = new Cell(settings.Int("x", 1), settings.Int("y")) },
            new Saver(placement.StoredName));
    }

    /// <summary>Touch a piece in the bar, and you are that one. A child who comes to its cells as another piece learns it.</summary>
    private static Thing Lesson(Placement placement)
    {
        var cells = placement.Plan.Cells;
        PieceTutorial lesson = placement.Plan.Settings.Text("piece", "r") == "k"
            ? new TutorialKingBeach { Row = cells.Max(cell => cell.Y) + 1 }
            : new TutorialRookBeach();
        return new Thing("Lesson", new BoardPiece { Type = BoardPieceType.Interactive, Walkable = true, Traversable = true },
            lesson, new InteractorTutorial(cells) { CancelOnExitSensor = true }, new Saver(placement.StoredName));
    }
}
