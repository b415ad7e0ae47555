namespace Pawnhollow;

/// <summary>Who has freed the rook learns to go on as the rook.</summary>
[Stored("TutorialRookBeach")]
public sealed class TutorialRookBeach() : PieceTutorial("r")
{
    public override async Task UpdateTuto()
    {
        await base.UpdateTuto();
        IsComplete = true;
    }
}
