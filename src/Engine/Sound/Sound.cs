using SDL;
using static SDL.SDL3;

namespace Vela.Engine;

/// <summary>
/// The loudspeaker. A machine without one plays everything all the same, unheard, and so does a game on a stepped clock:
/// what plays and for how long follows the clock alone.
/// </summary>
public static class Sound
{
    static readonly List<Voice> Voices = [];
    static readonly AutoResetEvent Wake = new(false);
    static SDL_AudioDeviceID _device;
    static bool _tried;

    /// <summary>Over everything, from 0 to 1.</summary>
    public static float Volume
    {
        get;
        set
        {
            field = Math.Clamp(value, 0, 1);
            if (_device != 0)
                SDL_SetAudioDeviceGain(_device, field);
        }
    } = 1;

    static unsafe bool Open()
    {
        if (_tried)
            return _device != 0;
        _tried = true;
        // Asked to open a card that isn't there, ALSA would fill the console.
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) && (SDL_GetCurrentAudioDriver() != "alsa" || Directory.Exists("/dev/snd")))
            _device = SDL_OpenAudioDevice(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, null);
        if (_device == 0)
        {
            Log.Info("[Sound] There is no loudspeaker: the game plays silently.");
            return false;
        }
        SDL_SetAudioDeviceGain(_device, Volume);
        new Thread(Feed) { IsBackground = true, Name = "Sound", Priority = ThreadPriority.AboveNormal }.Start();
        return true;
    }

    /// <summary>Starts to be heard; nothing when nobody could hear it.</summary>
    internal static Voice? Start(AudioClip clip, float from, bool loop, bool flat)
    {
        if (Clock.Stepped || !Open())
            return null;
        var voice = new Voice(_device, clip, from, flat) { Loops = loop };
        lock (Voices)
            Voices.Add(voice);
        Wake.Set();
        return voice;
    }

    /// <summary>Keeps the voices supplied, well ahead of the loudspeaker, so that no slow frame is heard.</summary>
    static void Feed()
    {
        var now = new List<Voice>();
        while (true)
        {
            Wake.WaitOne(now.Count > 0 ? 100 : Timeout.Infinite);
            now.Clear();
            lock (Voices)
                now.AddRange(Voices);
            foreach (var voice in now)
                if (!voice.Feed())
                    lock (Voices)
                        Voices.Remove(voice);
        }
    }
}
