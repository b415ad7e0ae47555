namespace Pawnhollow;

/// <summary>Tutorial: change into the rook after freeing it.</summary>
[Stored("TutorialRookBeach")]
public sealed class TutorialRookBeach() : PieceTutorial("r");
