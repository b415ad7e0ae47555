namespace Pawnhollow.Shelf;

/// <summary>Two have written to the same place. A storage that can't say that by a status throws this.</summary>
public sealed class CloudStorageConflictException(string message) : CloudStorageExceptionBase(message);
