namespace Pawnhollow;

/// <summary>A piece in a menu that changes its mood when touched. The element that contains it must forward the touches.</summary>
public sealed class MenuChessPieceView : Component
{
    [Self] private readonly ChessPieceAnimator animator = null!;
    [Inject] private readonly AudioSystem audio = null!;

    /// <summary>The moods from which each change picks one at random.</summary>
    public IReadOnlyList<Mood> Moods { get; init; } = [Mood.Calm, Mood.Happy, Mood.Sad, Mood.Angry, Mood.Afraid];

    /// <summary>Played with every mood but calm.</summary>
    public AudioEvent? Voice { get; init; }

    /// <summary>Shows a random mood other than the current one.</summary>
    public void Touch()
    {
        var others = Moods.Where(mood => mood != animator.Mood).ToArray();
        if (others.Length > 0) SetMood(Game.Random.Pick(others));
    }

    public void Cheer() => SetMood(Mood.Happy);

    private void SetMood(Mood mood)
    {
        animator.Mood = mood;
        if (mood != Mood.Calm) audio.PlayAtCamera(Voice);
    }
}
