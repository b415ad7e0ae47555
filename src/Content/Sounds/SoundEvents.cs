namespace Pawnhollow.Content;

/// <summary>Sounds that the game plays by event name.</summary>
public static class SoundEvents
{
    public static void AddTo(Catalogue content)
    {
        content.Add("AudioBoardTouchEvent", new AudioEvent("tap"));
        content.Add("AudioBoardWorldTransitionEvent", new AudioEvent("travel"));
    }
}
