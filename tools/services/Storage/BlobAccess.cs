namespace Pawnhollow.LocalServices;

/// <summary>The operation that a signed address allows.</summary>
internal enum BlobAccess
{
    Read,
    Create,
    Write,
    Delete,
}
