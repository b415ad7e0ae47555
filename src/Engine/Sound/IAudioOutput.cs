namespace Pawnhollow.Engine;

/// <summary>Audio hardware such as loudspeakers or headphones, which can be unplugged at any time.</summary>
public interface IAudioOutput : ISoundDevice, IDisposable
{
    /// <summary>False once the output has been unplugged.</summary>
    bool IsConnected { get; }

    /// <summary>Pauses or resumes all sounds, for example while the app is suspended.</summary>
    void Pause(bool value);
}
