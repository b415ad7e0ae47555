namespace Pawnhollow.Shelf;

/// <summary>A table is not as it should be.</summary>
public sealed class ParsingException(string message = "", Exception? inner = null) : Exception($"Can not parse this! {message}", inner);
