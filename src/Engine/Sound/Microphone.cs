using System.Buffers.Binary;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Vela.Engine;

/// <summary>Records what is said: one channel, as fine as speech needs it.</summary>
public static unsafe class Microphone
{
    const int Rate = 16000, WavHead = 44;

    static SDL_AudioStream* _stream;
    static double _began;

    /// <summary>Heard in place of the device, and again and again: for those who can't speak, as tests.</summary>
    public static AudioClip? StandIn { get; set; }

    public static bool IsRecording { get; private set; }

    /// <summary>Begins to listen. False without a microphone, and for a game on a stepped clock, which hears only the stand-in.</summary>
    public static bool Start()
    {
        if (IsRecording || StandIn is null && !Open())
            return false;
        _began = Clock.RealTime;
        return IsRecording = true;
    }

    static bool Open()
    {
        // Asked to open a card that isn't there, ALSA would fill the console.
        if (Clock.Stepped || !SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO) || SDL_GetCurrentAudioDriver() is "dummy" || SDL_GetCurrentAudioDriver() == "alsa" && !Directory.Exists("/dev/snd"))
            return false;
        var spec = new SDL_AudioSpec { format = SDL_AudioFormat.SDL_AUDIO_S16LE, channels = 1, freq = Rate };
        _stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_RECORDING, &spec, null, 0);
        if (_stream is not null && SDL_ResumeAudioStreamDevice(_stream))
            return true;
        Close();
        return false;
    }

    /// <summary>The device goes with its stream.</summary>
    static void Close()
    {
        if (_stream is not null)
            SDL_DestroyAudioStream(_stream);
        _stream = null;
    }

    /// <summary>Ends it. Answers what was heard as a wav file, and how many seconds it has.</summary>
    public static (byte[] Wav, float Seconds) Stop()
    {
        if (!IsRecording)
            return ([], 0);
        IsRecording = false;
        var samples = StandIn is { } clip ? Repeat(clip, Clock.RealTime - _began) : Take();
        return (ToWav(samples), (float)samples.Length / Rate);
    }

    static short[] Take()
    {
        if (_stream is null)
            return [];
        SDL_FlushAudioStream(_stream);
        var samples = new short[Math.Max(SDL_GetAudioStreamAvailable(_stream), 0) / sizeof(short)];
        fixed (short* p = samples)
            SDL_GetAudioStreamData(_stream, (nint)p, samples.Length * sizeof(short));
        Close();
        return samples;
    }

    static short[] Repeat(AudioClip clip, double seconds)
    {
        var heard = new List<float>();
        using (var reader = clip.Read())
        {
            var buffer = new float[4096];
            while (reader.Read(buffer) is > 0 and var count)
                heard.AddRange(buffer.AsSpan(0, count));
        }
        var frames = heard.Count / clip.channels;
        var samples = new short[frames == 0 ? 0 : (int)(seconds * Rate)];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = (short)(heard[(int)((long)i * clip.rate / Rate % frames) * clip.channels] * short.MaxValue);
        return samples;
    }

    static byte[] ToWav(ReadOnlySpan<short> samples)
    {
        var data = MemoryMarshal.AsBytes(samples);
        var file = new byte[WavHead + data.Length];
        "RIFF"u8.CopyTo(file);
        Write(4, file.Length - 8);
        "WAVEfmt "u8.CopyTo(file.AsSpan(8));
        Write(16, 16); // the length of what follows: plain samples, one channel
        Write(20, 1 | 1 << 16);
        Write(24, Rate);
        Write(28, Rate * sizeof(short));
        Write(32, sizeof(short) | 16 << 16); // bytes of a frame, bits of a sample
        "data"u8.CopyTo(file.AsSpan(36));
        Write(40, data.Length);
        data.CopyTo(file.AsSpan(WavHead));
        return file;

        void Write(int at, int value) => BinaryPrimitives.WriteInt32LittleEndian(file.AsSpan(at), value);
    }
}
