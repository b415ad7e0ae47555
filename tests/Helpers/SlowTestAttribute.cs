namespace Pawnhollow.Tests;

/// <summary>Marks a test class that takes longer than most, so that it starts first.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SlowTestAttribute : Attribute;
