namespace Pawnhollow.Sync;

/// <summary>Something that a grown-up has asked for has not reached its service, and waits in a file until he is signed in here again.</summary>
public sealed class UnsentException(string file, Exception? inner) : ServiceException($"Something waits in {file} for the next login", inner);
