namespace Pawnhollow.Core;

/// <summary>Serializes objects to texts or bytes.</summary>
public interface ISerializer<TForm>
{
    TForm Serialize(object? value);

    /// <summary>Throws an <see cref="UnreadableDataException"/> if the data is invalid.</summary>
    T? Deserialize<T>(TForm form);
}
