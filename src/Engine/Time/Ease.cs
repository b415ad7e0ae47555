namespace Pawnhollow.Engine;

/// <summary>Easing curves. Clip files contain their names, so these must never change.</summary>
/// <remarks>SineInOut starts at full speed and almost stops halfway. Use QuadInOut for a soft start and a soft end.</remarks>
public enum Ease
{
    Linear,
    QuadOut, QuadIn, QuadInOut, QuadOutIn,
    ExpoOut, ExpoIn, ExpoInOut, ExpoOutIn,
    CubicOut, CubicIn, CubicInOut, CubicOutIn,
    QuartOut, QuartIn, QuartInOut, QuartOutIn,
    QuintOut, QuintIn, QuintInOut, QuintOutIn,
    CircOut, CircIn, CircInOut, CircOutIn,
    SineOut, SineIn, SineInOut, SineOutIn,
    ElasticOut, ElasticIn, ElasticInOut, ElasticOutIn,
    BounceOut, BounceIn, BounceInOut, BounceOutIn,
    BackOut, BackIn, BackInOut, BackOutIn,
}
