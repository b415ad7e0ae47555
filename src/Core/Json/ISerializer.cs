namespace Pawnhollow.Core;

/// <summary>Turns objects into texts, or into bytes, and back.</summary>
public interface ISerializer<TForm>
{
    TForm Serialize(object? value);

    /// <summary>Fails with an <see cref="UnreadableDataException"/> when it can't be read as such an object.</summary>
    T? Deserialize<T>(TForm form);
}
