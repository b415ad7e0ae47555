namespace Pawnhollow.Tests;

/// <summary>For test classes that take longer than most. They begin first.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class SlowTestAttribute : Attribute;
