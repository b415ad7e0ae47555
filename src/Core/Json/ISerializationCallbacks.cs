namespace Pawnhollow.Core;

/// <summary>An object whose stored members are another form of what it holds, such as a map kept as a list.</summary>
public interface ISerializationCallbacks
{
    void BeforeWriting();

    void AfterReading();
}
