namespace Pawnhollow.Core;

/// <summary>Marks a stored list whose elements are written with their type name, so that each is restored as its own type.</summary>
[AttributeUsage(AttributeTargets.Property | AttributeTargets.Field)]
public sealed class StoredWithTypeAttribute : Attribute;
