namespace Pawnhollow.LocalServices;

/// <summary>What a signed address allows.</summary>
internal enum BlobAccess
{
    Read,
    Create,
    Write,
    Delete,
}
