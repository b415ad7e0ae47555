namespace Pawnhollow.Core;

/// <summary>For objects that store their data in another form, such as a dictionary as a list.</summary>
public interface ISerializationCallbacks
{
    void BeforeWriting();

    void AfterReading();
}
