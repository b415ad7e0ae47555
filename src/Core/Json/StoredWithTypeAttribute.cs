namespace Pawnhollow.Core;

/// <summary>A stored list whose elements are written with their kind, so that each comes back as what it was.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class StoredWithTypeAttribute : Attribute;
