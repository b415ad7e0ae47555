namespace Pawnhollow.Engine;

/// <summary>The curves along which a value travels. Their numbers are stored in settings and never change.</summary>
/// <remarks>SineInOut starts at full speed and nearly stops half-way. What is to set off and arrive softly takes QuadInOut.</remarks>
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
