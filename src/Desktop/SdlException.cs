using SDL;

namespace Pawnhollow.Desktop;

/// <summary>An SDL call failed. The message includes SDL's error text.</summary>
internal sealed class SdlException(string message) : Exception($"{message}: {SDL3.SDL_GetError()}");
