namespace Pawnhollow.Content;

/// <summary>Brings the landmark on the horizon closer with each board. When the player has reached it, the next one appears.</summary>
/// <param name="landmarks">The landmarks, in the order in which the story leads there.</param>
public sealed class HorizonProgress(IReadOnlyList<Landmark> landmarks) : Component
{
    [Inject] private readonly BoardSequence sequence = null!;
    [Inject] private readonly Surroundings around = null!;

    protected override void OnCreated() => sequence.Changed += _ => Approach(sequence.CurrentIndex);

    private void Approach(int board)
    {
        around.PassedBoards = board;
        if (landmarks.FirstOrDefault(landmark => board < landmark.Board) is not { } next) return;
        var start = landmarks.Where(landmark => landmark.Board <= board).Select(landmark => landmark.Board - 1).DefaultIfEmpty(0).Max();
        var end = Math.Min(next.Board, sequence.Boards.Count) - 1;
        around.Next = next.Name;
        around.Nearness = (float)(board - start) / Math.Max(end - start, 1);
    }
}
