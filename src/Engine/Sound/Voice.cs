using SDL;
using static SDL.SDL3;

namespace Vela.Engine;

/// <summary>
/// One sound on its way to the loudspeaker. A flat one is a single stream; one with a place has a stream for each ear,
/// so that both follow the listener at once.
/// </summary>
sealed unsafe class Voice
{
    const float SecondsAhead = .4f;
    // Only the thread that feeds all voices uses these.
    static readonly float[] Samples = new float[4096], Ear = new float[8192];

    readonly Lock _lock = new();
    readonly SDL_AudioDeviceID _device;
    readonly AudioClip _clip;
    readonly float _from;
    readonly bool _flat;
    SDL_AudioStream* _left, _right;
    SampleReader? _reader;
    float _leftGain = 1, _rightGain = 1, _pitch = 1;
    bool _isAtEnd, _isHeard;
    volatile bool _isOver;

    public Voice(SDL_AudioDeviceID device, AudioClip clip, float from, bool flat) => (_device, _clip, _from, _flat) = (device, clip, from, flat);

    public volatile bool Loops;

    /// <summary>How loud it is for each ear; a flat one goes by the left value.</summary>
    public void Tune(float left, float right, float pitch)
    {
        if ((left, right, pitch) == (_leftGain, _rightGain, _pitch))
            return;
        lock (_lock)
        {
            (_leftGain, _rightGain, _pitch) = (left, right, pitch);
            Apply();
        }
    }

    void Apply()
    {
        if (_left is not null)
        {
            SDL_SetAudioStreamGain(_left, _leftGain);
            SDL_SetAudioStreamFrequencyRatio(_left, Math.Clamp(_pitch, .01f, 100));
        }
        if (_right is not null)
        {
            SDL_SetAudioStreamGain(_right, _rightGain);
            SDL_SetAudioStreamFrequencyRatio(_right, Math.Clamp(_pitch, .01f, 100));
        }
    }

    public void Stop()
    {
        lock (_lock)
        {
            _isOver = true;
            if (_left is not null)
                SDL_DestroyAudioStream(_left);
            if (_right is not null)
                SDL_DestroyAudioStream(_right);
            _left = _right = null;
        }
    }

    /// <summary>Adds what will be needed soon; false once all was played. Unpacking holds no lock, as the game may wait for it.</summary>
    public bool Feed()
    {
        try
        {
            if (!_isOver && _reader is null)
                Prepare();
            while (!_isOver && !_isAtEnd && NeedsMore())
                Supply();
        }
        catch (Exception e) // a damaged file ends its own sound only
        {
            Log.Error($"[Sound] {_clip.name} breaks off: {e.Message}");
            _isAtEnd = true;
        }
        lock (_lock)
        {
            if (!_isOver && !_isHeard && _left is not null)
                Bind();
            if (!_isOver && _isAtEnd && (_left is null || SDL_GetAudioStreamAvailable(_left) == 0))
                Stop();
        }
        if (_isOver)
            _reader?.Dispose();
        return !_isOver;
    }

    void Prepare()
    {
        _reader = _clip.Read();
        if (_from > 0)
            _reader.Seek(_from);
        lock (_lock)
        {
            if (_isOver)
                return;
            var spec = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = _flat ? _clip.channels : 2, freq = _clip.rate };
            _left = SDL_CreateAudioStream(&spec, &spec);
            if (!_flat)
                _right = SDL_CreateAudioStream(&spec, &spec);
            Apply();
        }
    }

    bool NeedsMore()
    {
        lock (_lock)
            return _left is not null && SDL_GetAudioStreamQueued(_left) <
                SecondsAhead * _clip.rate * (_flat ? _clip.channels : 2) * sizeof(float) * Math.Max(_pitch, 1);
    }

    void Supply()
    {
        var count = _reader!.Read(Samples);
        if (count == 0 && Loops)
        {
            _reader.Seek(0);
            count = _reader.Read(Samples);
        }
        _isAtEnd = count == 0;
        lock (_lock)
        {
            if (_isOver)
                return;
            if (!_isAtEnd)
                Put(count);
            else
            {
                SDL_FlushAudioStream(_left);
                if (_right is not null)
                    SDL_FlushAudioStream(_right);
            }
        }
    }

    void Bind()
    {
        _isHeard = true;
        var streams = stackalloc SDL_AudioStream*[] { _left, _right };
        SDL_BindAudioStreams(_device, streams, _flat ? 1 : 2);
    }

    void Put(int count)
    {
        if (_flat)
        {
            Put(_left, Samples, count);
            return;
        }
        // Each stream has one silent channel.
        var step = _clip.channels;
        var frames = count / step;
        for (var ear = 0; ear < 2; ear++)
        {
            for (var i = 0; i < frames; i++)
            {
                Ear[i * 2 + ear] = step == 1 ? Samples[i] : (Samples[i * 2] + Samples[i * 2 + 1]) / 2;
                Ear[i * 2 + 1 - ear] = 0;
            }
            Put(ear == 0 ? _left : _right, Ear, frames * 2);
        }
    }

    static void Put(SDL_AudioStream* stream, float[] samples, int count)
    {
        fixed (float* p = samples)
            SDL_PutAudioStreamData(stream, (nint)p, count * sizeof(float));
    }
}
