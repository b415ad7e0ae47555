namespace Pawnhollow.Shelf;

/// <summary>Names a picture, a sound or anything else that ships, and looks it up only when somebody wants it.</summary>
public sealed record WeakObjectReference<T>(Catalogue Content, string ResourcePath) where T : class
{
    /// <summary>Looked up anew each time. Null when there is none.</summary>
    public T? Resource => Content.Find<T>(ResourcePath);
}
