namespace Pawnhollow.Engine;

/// <summary>Thrown at the start if another game uses the same data folder: the two would overwrite each other's progress.</summary>
public sealed class DataFolderInUseException(string path, Exception inner)
    : IOException($"The data folder {path} is in use by another running game. Close that one, or start with another folder.", inner);
