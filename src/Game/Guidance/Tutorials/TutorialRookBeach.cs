namespace Pawnhollow;

/// <summary>Teaches a child who has freed the rook to go on as the rook.</summary>
[Stored("TutorialRookBeach")]
public sealed class TutorialRookBeach() : PieceTutorial("r")
{
    public override async Task UpdateTuto()
    {
        await base.UpdateTuto();
        IsComplete = true;
    }
}
