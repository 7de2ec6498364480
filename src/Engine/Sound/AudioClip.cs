using System.Runtime.InteropServices;
using NVorbis;

namespace Vela.Engine;

/// <summary>A sound: from an ogg file, from a wav file with 16 bits, or from samples.</summary>
public class AudioClip : Asset, IDecodedAsset
{
    /// <summary>Up to here an ogg is unpacked once and kept; longer ones are unpacked each time while they play.</summary>
    const float LongestKept = 10;

    readonly Lock _unpacking = new();
    ReadOnlyMemory<byte> _ogg;
    /// <summary>The samples of a wav file as they lie there: music takes half the room of <see cref="_samples"/>.</summary>
    ReadOnlyMemory<byte> _wav;
    float[]? _samples;

    public AudioClip() { }

    /// <summary>From samples between -1 and 1, the channels in turn.</summary>
    public AudioClip(float[] samples, int channels, int rate) => Use(samples, channels, rate);

    /// <summary>Seconds.</summary>
    public float length { get; private set; }
    public int channels { get; private set; } = 1;
    /// <summary>Samples a second, for each channel.</summary>
    public int rate { get; private set; } = 44100;
    public override long MemorySize => _ogg.Length + _wav.Length + (_samples?.Length ?? 0) * (long)sizeof(float);

    void Use(float[] samples, int channelCount, int samplesPerSecond)
    {
        _samples = samples;
        Describe(samples.Length, channelCount, samplesPerSecond);
    }

    void Describe(int samples, int channelCount, int samplesPerSecond)
    {
        if (channelCount is not (1 or 2) || samplesPerSecond is < 1000 or > 192000)
            throw new FormatException($"{channelCount} channels with {samplesPerSecond} samples a second can't be played");
        (channels, rate) = (channelCount, samplesPerSecond);
        length = (float)(samples / channelCount) / samplesPerSecond;
    }

    public void Decode(ReadOnlyMemory<byte> data, Func<string, Type, EngineObject?> assets)
    {
        var kept = LastingMemory.Array<byte>(data.Length);
        data.CopyTo(kept);
        data = kept;
        if (data.Span.StartsWith("RIFF"u8))
        {
            ReadWav(data);
            return;
        }
        ReadOggHead(data.Span);
        _ogg = data;
    }

    /// <summary>What is said of the sound at both ends of the file. The rest waits until it is heard: most never are.</summary>
    void ReadOggHead(ReadOnlySpan<byte> file)
    {
        const int FirstPacket = 28, SamplesSoFar = 6;
        var last = file.LastIndexOf("OggS"u8);
        if (!file.StartsWith("OggS"u8) || file.Length < last + FirstPacket || file[FirstPacket..] is not { Length: >= 16 } head || !head.StartsWith("\u0001vorbis"u8))
            throw new FormatException("it is no sound");
        (channels, rate) = (head[11], BitConverter.ToInt32(head[12..]));
        if (channels is not (1 or 2) || rate <= 0)
            throw new FormatException($"{channels} channels with {rate} samples a second can't be played");
        length = (float)BitConverter.ToInt64(file[(last + SamplesSoFar)..]) / rate;
    }

    void ReadWav(ReadOnlyMemory<byte> whole)
    {
        var file = whole.Span;
        int channelCount = 0, samplesPerSecond = 0, bits = 0;
        for (var at = 12; at + 8 <= file.Length;)
        {
            var size = BitConverter.ToInt32(file[(at + 4)..]);
            var body = file[(at + 8)..];
            if (size < 0 || size > body.Length)
                size = body.Length;
            if (file.Slice(at, 4).SequenceEqual("fmt "u8) && size >= 16)
                (channelCount, samplesPerSecond, bits) = (BitConverter.ToInt16(body[2..]), BitConverter.ToInt32(body[4..]), BitConverter.ToInt16(body[14..]));
            else if (file.Slice(at, 4).SequenceEqual("data"u8))
            {
                if (bits != 16)
                    throw new FormatException($"a wav file has 16 bits a sample here, not {bits}");
                _wav = whole.Slice(at + 8, size & ~1);
                Describe(size / sizeof(short), channelCount, samplesPerSecond);
                return;
            }
            at += 8 + size + (size & 1);
        }
        throw new FormatException("the wav file holds no samples");
    }

    VorbisReader OpenOgg() => new(MemoryMarshal.TryGetArray(_ogg, out var part)
        ? new MemoryStream(part.Array!, part.Offset, part.Count, writable: false)
        : new MemoryStream(_ogg.ToArray()), closeOnDispose: true);

    /// <summary>A way through the samples; for the thread that plays.</summary>
    internal SampleReader Read()
    {
        if (_wav.Length > 0)
            return new(_wav, channels, rate);
        if (_samples is null && length > LongestKept)
            return new(OpenOgg());
        lock (_unpacking)
        {
            if (_samples is null)
            {
                using var reader = OpenOgg();
                var samples = new float[reader.TotalSamples * reader.Channels];
                for (int at = 0, count; at < samples.Length && (count = reader.ReadSamples(samples, at, samples.Length - at)) > 0;)
                    at += count;
                _samples = samples;
            }
            return new(_samples, channels, rate);
        }
    }
}

/// <summary>Goes through the samples of a clip, kept or just unpacked.</summary>
sealed class SampleReader : IDisposable
{
    readonly VorbisReader? _ogg;
    readonly float[] _samples = [];
    readonly ReadOnlyMemory<byte> _wav;
    readonly int _perSecond;
    readonly int _channels;
    int _at;

    public SampleReader(VorbisReader ogg) => _ogg = ogg;
    public SampleReader(float[] samples, int channels, int rate) => (_samples, _channels, _perSecond) = (samples, channels, rate);

    /// <param name="wav">Samples of 16 bits.</param>
    public SampleReader(ReadOnlyMemory<byte> wav, int channels, int rate) => (_wav, _channels, _perSecond) = (wav, channels, rate);

    int Length => _wav.Length > 0 ? _wav.Length / sizeof(short) : _samples.Length;

    /// <summary>Fills a buffer as far as there are samples; 0 at the end.</summary>
    public int Read(float[] into)
    {
        if (_ogg is not null)
            return _ogg.ReadSamples(into, 0, into.Length);
        var count = Math.Min(into.Length, Length - _at);
        if (_wav.Length == 0)
            Array.Copy(_samples, _at, into, 0, count);
        else
        {
            var samples = MemoryMarshal.Cast<byte, short>(_wav.Span).Slice(_at, count);
            for (var i = 0; i < count; i++)
                into[i] = samples[i] / 32768f;
        }
        _at += count;
        return count;
    }

    public void Seek(float seconds)
    {
        if (_ogg is not null)
            _ogg.TimePosition = TimeSpan.FromSeconds(Math.Clamp(seconds, 0, _ogg.TotalTime.TotalSeconds - .001));
        else
            _at = Math.Clamp((int)(seconds * _perSecond), 0, Length / _channels) * _channels;
    }

    public void Dispose() => _ogg?.Dispose();
}
