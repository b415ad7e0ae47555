namespace Pawnhollow.LocalServices;

/// <summary>A store of files, each of which is reached by an address that says what its owner may do with it.</summary>
internal interface IBlobs : IAsyncDisposable
{
    /// <summary>The path and the query of a signed address.</summary>
    string Sign(string name, BlobAccess access);

    /// <summary>Answers whoever asks at such an address.</summary>
    Task Answer(HttpContext context);

    /// <summary>The files whose names begin so. Their bytes may be missing.</summary>
    Task<IReadOnlyDictionary<string, Blob>> List(string start);

    Task<Blob?> Find(string name);

    /// <summary>Replaces a file; without bytes it is gone.</summary>
    Task Put(string name, byte[]? bytes, IReadOnlyDictionary<string, string> notes);
}
