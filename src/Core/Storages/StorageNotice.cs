namespace Pawnhollow.Core;

/// <summary>The storage that an event is about.</summary>
public readonly record struct StorageNotice(string Id, IFullDataStorage Storage);
