namespace Pawnhollow.Content;

/// <summary>The sounds that the game asks for by name.</summary>
public static class SoundEvents
{
    public static void AddTo(Catalogue content)
    {
        content.Add("AudioBoardTouchEvent", new AudioEvent("tap"));
        content.Add("AudioBoardWorldTransitionEvent", new AudioEvent("travel"));
    }
}
