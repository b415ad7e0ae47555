using SDL;

namespace Pawnhollow.Desktop;

/// <summary>The system refused something that the window needs.</summary>
internal sealed class SdlException(string what) : Exception($"{what}: {SDL3.SDL_GetError()}");
