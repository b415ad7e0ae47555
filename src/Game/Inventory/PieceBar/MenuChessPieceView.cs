namespace Pawnhollow;

/// <summary>A piece in a menu that changes its mood when touched. The element that contains it must forward the touches.</summary>
public sealed class MenuChessPieceView : Component
{
    /// <summary>The moods to choose from.</summary>
    private static readonly Mood[] Moods = [Mood.Calm, Mood.Happy, Mood.Sad, Mood.Angry, Mood.Afraid];

    [Self] private readonly ChessPieceAnimator animator = null!;
    [Inject] private readonly AudioSystem audio = null!;

    /// <summary>Played with every mood but calm.</summary>
    public AudioEvent? Voice { get; init; }

    /// <summary>Shows a random mood other than the current one.</summary>
    public void Touch() => SetMood(Game.Random.Pick([.. Moods.Where(mood => mood != animator.Mood)]));

    public void Cheer() => SetMood(Mood.Happy);

    private void SetMood(Mood mood)
    {
        animator.Mood = mood;
        if (mood != Mood.Calm) audio.PlayAtCamera(Voice);
    }
}
