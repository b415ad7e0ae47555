namespace Pawnhollow.Engine;

/// <summary>From which side letters are read.</summary>
internal enum Reading
{
    /// <summary>Spaces and signs are read as what stands around them.</summary>
    AsAround,
    FromLeft,
    FromRight,
}
