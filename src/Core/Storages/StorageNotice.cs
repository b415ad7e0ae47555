namespace Pawnhollow.Core;

/// <summary>Which storage something has happened to.</summary>
public readonly record struct StorageNotice(string Id, IFullDataStorage Storage);
