namespace Pawnhollow.Scenes;

public enum TransitionScreenState
{
    Intro = 0,
    IntroComplete = 1,
    Loading = 2,
    Outro = 3,
    OutroComplete = 4,
}
