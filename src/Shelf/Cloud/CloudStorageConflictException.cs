namespace Pawnhollow.Shelf;

/// <summary>Write conflict: two clients wrote to the same file. For storages that can't report this by a status code.</summary>
public sealed class CloudStorageConflictException(string message) : CloudStorageExceptionBase(message);
