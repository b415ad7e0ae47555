namespace Pawnhollow.LocalServices;

/// <summary>A blob store with signed addresses, each of which allows one operation on one file.</summary>
internal interface IBlobs : IAsyncDisposable
{
    /// <summary>Returns the path and query of a signed address.</summary>
    string Sign(string name, BlobAccess access);

    /// <summary>Handles a request to a signed address.</summary>
    Task Answer(HttpContext context);

    /// <summary>Returns the files whose names begin with <paramref name="start"/>. Their bytes may be missing.</summary>
    Task<IReadOnlyDictionary<string, Blob>> List(string start);

    Task<Blob?> Find(string name);

    /// <summary>Replaces a file, or deletes it if <paramref name="bytes"/> is null.</summary>
    Task Put(string name, byte[]? bytes, IReadOnlyDictionary<string, string> metadata);
}
