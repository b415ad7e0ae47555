namespace Pawnhollow.Core;

/// <summary>Called by the serializer on objects that store their data in another form, such as a dictionary as a list.</summary>
public interface ISerializationCallbacks
{
    void BeforeWriting();

    void AfterReading();
}
