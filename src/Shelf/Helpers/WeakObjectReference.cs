namespace Pawnhollow.Shelf;

/// <summary>Reference to a resource by name, looked up only when it is needed.</summary>
public sealed record WeakObjectReference<T>(Catalogue Content, string ResourcePath) where T : class
{
    /// <summary>Looked up on each access. Null if it does not exist.</summary>
    public T? Resource => Content.Find<T>(ResourcePath);
}
