namespace Pawnhollow;

/// <summary>A piece on a menu that shows another mood each time it is touched. The element in which it stands takes the touches.</summary>
public sealed class MenuChessPieceView : Component
{
    [Self] private readonly ChessPieceAnimator animator = null!;
    [Inject(Optional = true)] private readonly AudioSystem? audio = null;

    /// <summary>The moods from which it chooses; calm is one of them.</summary>
    public IReadOnlyList<Mood> Moods { get; init; } = [Mood.Calm, Mood.Happy, Mood.Sad, Mood.Angry, Mood.Afraid];

    /// <summary>Played with every mood but calm.</summary>
    public AudioEvent? Voice { get; init; }

    /// <summary>Shows any mood but the one that it has.</summary>
    public void Touch()
    {
        var others = Moods.Where(mood => mood != animator.Mood).ToArray();
        if (others.Length > 0) Feel(Game.Random.Pick(others));
    }

    public void Cheer() => Feel(Mood.Happy);

    private void Feel(Mood mood)
    {
        animator.Mood = mood;
        if (mood != Mood.Calm) audio?.PlayAtCamera(Voice);
    }
}
