namespace Pawnhollow.Shelf;

/// <summary>Thrown when a table is malformed.</summary>
public sealed class ParsingException(string message = "", Exception? inner = null) : Exception($"Can not parse this! {message}", inner);
