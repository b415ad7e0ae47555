namespace Pawnhollow.Engine;

/// <summary>Another game is running on the same data; two would overwrite each other's progress.</summary>
public sealed class DataFolderInUseException(string path, Exception inner)
    : IOException($"The data folder {path} is in use by another running game. Close that one, or start with another folder.", inner);
