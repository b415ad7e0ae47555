namespace Pawnhollow.Content;

/// <summary>Lets what is on the horizon come nearer with each board of the way. Who has come there sees the next one.</summary>
/// <param name="landmarks">In the order in which the way leads there.</param>
public sealed class HorizonProgress(IReadOnlyList<Landmark> landmarks) : Component
{
    [Inject] private readonly BoardSequence sequence = null!;
    [Inject] private readonly Surroundings around = null!;

    protected override void OnCreated() => sequence.Changed += _ => ComeNearer(sequence.CurrentIndex);

    private void ComeNearer(int board)
    {
        around.Walked = board;
        if (landmarks.FirstOrDefault(landmark => board < landmark.Board) is not { } next) return;
        var start = landmarks.Where(landmark => landmark.Board <= board).Select(landmark => landmark.Board - 1).DefaultIfEmpty(0).Max();
        var end = Math.Min(next.Board, sequence.Boards.Count) - 1;
        around.Next = next.Name;
        around.Nearness = (float)(board - start) / Math.Max(end - start, 1);
    }
}
