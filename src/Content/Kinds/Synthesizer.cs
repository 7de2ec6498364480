namespace Vela.Content.Kinds;

/// <summary>
/// Plays the voices of a sound. <c>tone</c> glides from one <c>pitch</c> to another (in Hz or as a note, "A4"); <c>noise</c>
/// lets through what lies below its <c>pitch</c>; <c>tune</c> plays <c>notes</c> one after the other, each a <c>beat</c> long:
/// "A3 C4:2 - E4+G4" holds the second for two beats, rests for one and ends with two at once. <c>grains</c> scatters a
/// <c>count</c> of short tones, or noises with the <c>wave</c> "noise", over its <c>length</c>, each with a pitch between the two,
/// of which it glides to another <c>glide</c> times as high: drops, sparks. All have a <c>wave</c> (sine, triangle, square, string,
/// bell, breath), a <c>volume</c>, an <c>attack</c> and a <c>fade</c> in seconds, a <c>side</c> from -1 to 1, and begin <c>at</c> a
/// time. Tones and noises glide through all their pitches; <c>above</c> takes away what lies below it, <c>sway</c> lets the loudness
/// come and go by so much, so many times a second: "0.5 0.4". A <c>seed</c> gives other chances. The sound's <c>room</c> says how
/// much it echoes.
/// </summary>
static class Synthesizer
{
    public static readonly string[] Voices = ["tone", "noise", "tune", "grains"];

    const int Rate = 32000;

    sealed record Voice(string Wave, float Volume, float Attack, float Fade, float Side, int Seed, float Above, float[] Sway);

    public static byte[] Play(Element sound)
    {
        var room = sound.Take("room", 0f);
        var length = (int)(sound.Take("length", 0f) * Rate);
        var isLoop = sound.Take("loop") is "true" or "1";
        var parts = new List<(int At, float[] Samples, float Side)>();
        foreach (var voice in sound.Children)
            Render(voice, parts);
        sound.CheckAllRead();
        var end = parts.Count == 0 ? 1 : parts.Max(static p => p.At + p.Samples.Length);
        var mix = new[] { new float[end], new float[end] };
        foreach (var (at, samples, side) in parts)
            for (var i = 0; i < samples.Length; i++)
            {
                mix[0][at + i] += samples[i] * MathF.Min(1, 1 - side);
                mix[1][at + i] += samples[i] * MathF.Min(1, 1 + side);
            }
        if (room > 0)
            mix = [Echo(mix[0], room, 0), Echo(mix[1], room, 23)];
        if (length == 0)
            length = mix[0].Length;
        // What sounds alike on both sides needs only one.
        return Write(room > 0 || parts.Exists(static p => p.Side != 0) ? mix : [mix[0]], length, isLoop);
    }

    static void Render(Element voice, List<(int, float[], float)> parts)
    {
        var at = (int)(voice.Take("at", 0f) * Rate);
        var how = new Voice(voice.Take("wave", "sine"), voice.Take("volume", .5f), voice.Take("attack", .004f), voice.Take("fade", .3f), voice.Take("side", 0f),
            (int)voice.Take("seed", 11f), voice.Take("above", 0f), voice.Take("sway", 2, [0, 1]));
        switch (voice.Kind)
        {
            case "tone" or "noise":
                var pitches = voice.Take("pitch", "440").Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(p => Pitch(voice, p)).ToArray();
                var length = voice.Take("length", how.Attack + how.Fade);
                parts.Add((at, voice.Kind == "tone" ? Tone(how, pitches, length) : Noise(how, pitches, length), how.Side));
                break;
            case "grains":
                var random = new Random(how.Seed);
                var (among, glide, all) = (voice.Take("pitch", 2, [400, 800]), voice.Take("glide", 1f), voice.Take("length", 1f));
                for (var left = (int)voice.Take("count", 10f); left > 0; left--)
                {
                    var pitch = among[0] * MathF.Pow(among[1] / among[0], random.NextSingle());
                    var loud = random.NextSingle();
                    var grain = how with { Volume = how.Volume * (.15f + .85f * loud * loud), Fade = how.Fade * (.5f + random.NextSingle()), Seed = random.Next() };
                    var samples = how.Wave == "noise" ? Noise(grain, [pitch, pitch * glide], grain.Attack + grain.Fade) : Tone(grain, [pitch, pitch * glide], grain.Attack + grain.Fade);
                    parts.Add((at + (int)(random.NextSingle() * all * Rate), samples, how.Side));
                }
                break;
            default:
                var beat = voice.Take("beat", .5f);
                var times = (int)voice.Take("times", 1f);
                var notes = voice.Take("notes", "").Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries);
                var time = 0f;
                foreach (var note in Enumerable.Repeat(notes, times).SelectMany(static n => n))
                {
                    var (name, beats) = note.Split(':') is [var n, var b] ? (n, float.Parse(b, System.Globalization.CultureInfo.InvariantCulture)) : (note, 1);
                    if (name != "-")
                        foreach (var single in name.Split('+'))
                            parts.Add((at + (int)(time * Rate), Tone(how, [Pitch(voice, single)], beats * beat + how.Fade), how.Side));
                    time += beats * beat;
                }
                break;
        }
        voice.CheckAllRead();
    }

    /// <summary>Hz of "440" or "A4".</summary>
    static float Pitch(Element voice, string name)
    {
        if (Element.Numbers(name, 1) is [var hertz])
            return hertz;
        var step = "C D EF G A B".IndexOf(name[0]);
        var sharp = name.Contains('#') ? 1 : 0;
        if (step < 0 || !int.TryParse(name.AsSpan(1 + sharp), out var octave))
            throw voice.Error($"\"{name}\" is no note");
        return 440 * MathF.Pow(2, (step + sharp - 9) / 12f + octave - 4);
    }

    /// <summary>The pitch on its way through all of them.</summary>
    static float Glide(float[] pitches, float part)
    {
        var place = part * (pitches.Length - 1);
        var from = Math.Min((int)place, pitches.Length - 1);
        return pitches[from] * MathF.Pow(pitches[Math.Min(from + 1, pitches.Length - 1)] / pitches[from], place - from);
    }

    static float[] Tone(Voice voice, float[] pitches, float length)
    {
        var samples = new float[(int)(length * Rate)];
        if (voice.Wave == "string")
            Pluck(samples, pitches[0]);
        else
        {
            var phase = 0.0;
            for (var i = 0; i < samples.Length; i++)
            {
                phase += Glide(pitches, (float)i / samples.Length) / Rate;
                samples[i] = Wave(voice.Wave, (float)(phase % 1), (float)phase, (float)i / Rate);
            }
        }
        return Shape(voice, samples);
    }

    static float Wave(string kind, float part, float phase, float time) => kind switch
    {
        "triangle" => 4 * MathF.Abs(part - .5f) - 1,
        "square" => part < .5f ? .6f : -.6f,
        "bell" => MathF.Sin(MathF.Tau * phase + 2.2f * MathF.Exp(-3 * time) * MathF.Sin(MathF.Tau * 3.01f * phase)),
        // Three voices a little apart, with few overtones: soft, and never quite still.
        "breath" => (Soft(phase) + Soft(phase * 1.004f) + Soft(phase * .997f)) / 3,
        _ => MathF.Sin(MathF.Tau * part),
    };

    static float Soft(float phase) => MathF.Sin(MathF.Tau * phase) + .35f * MathF.Sin(2 * MathF.Tau * phase) + .15f * MathF.Sin(3 * MathF.Tau * phase);

    /// <summary>A burst of noise runs round in a string, and loses its edge at each round.</summary>
    static void Pluck(float[] samples, float pitch)
    {
        var random = new Random(7);
        var period = Rate / pitch - .5f; // smoothing takes half a sample
        var whole = (int)period;
        for (var i = 0; i < samples.Length; i++)
            if (i <= whole)
                samples[i] = random.NextSingle() * 2 - 1;
            else
            {
                // Between two samples, so that high notes are in tune.
                var part = period - whole;
                samples[i] = .997f * (.5f * samples[i - whole] * (1 - part) + .5f * samples[i - whole - 1] + .5f * samples[Math.Max(i - whole - 2, 0)] * part);
            }
    }

    static float[] Noise(Voice voice, float[] pitches, float length)
    {
        var random = new Random(voice.Seed);
        var samples = new float[(int)(length * Rate)];
        float first = 0, second = 0;
        for (var i = 0; i < samples.Length; i++)
        {
            var share = 1 - MathF.Exp(-MathF.Tau * Glide(pitches, (float)i / samples.Length) / Rate);
            first += share * (random.NextSingle() * 2 - 1 - first);
            second += share * (first - second);
            samples[i] = second * 3;
        }
        return Shape(voice, samples);
    }

    static float[] Shape(Voice voice, float[] samples)
    {
        if (voice.Above > 0)
            CutBelow(samples, voice.Above);
        if (voice.Sway[0] > 0)
            Sway(samples, voice);
        var (attack, fade) = (voice.Attack * Rate, Math.Min(voice.Fade * Rate, samples.Length));
        for (var i = 0; i < samples.Length; i++)
        {
            var end = (samples.Length - i) / fade;
            samples[i] *= voice.Volume * Math.Min(1, i / attack) * (end < 1 ? end * end : 1);
        }
        return samples;
    }

    static void CutBelow(float[] samples, float pitch)
    {
        var share = 1 - MathF.Exp(-MathF.Tau * pitch / Rate);
        float first = 0, second = 0;
        for (var i = 0; i < samples.Length; i++)
        {
            first += share * (samples[i] - first);
            var left = samples[i] - first;
            second += share * (left - second);
            samples[i] = left - second;
        }
    }

    /// <summary>Between loudnesses by chance, as gusts and waves go.</summary>
    static void Sway(float[] samples, Voice voice)
    {
        var random = new Random(voice.Seed + 1);
        var (depth, step) = (voice.Sway[0], (int)(Rate / voice.Sway[1]));
        var (from, to) = (1f, 1f);
        for (var i = 0; i < samples.Length; i++)
        {
            if (i % step == 0)
                (from, to) = (to, 1 - depth * random.NextSingle());
            var part = (1 - MathF.Cos(MathF.PI * (i % step) / step)) / 2;
            samples[i] *= float.Lerp(from, to, part);
        }
    }

    /// <summary>Four echoes of different lengths that feed themselves.</summary>
    static float[] Echo(float[] dry, float room, int apart)
    {
        var wet = new float[dry.Length + (int)(room * 2.5f * Rate)];
        foreach (var delay in new[] { 1051 + apart, 1219 + apart, 1361 + apart, 1531 + apart })
        {
            var ring = new float[delay];
            var dull = 0f;
            for (var i = 0; i < wet.Length; i++)
            {
                var back = ring[i % delay];
                dull += .55f * (back - dull);
                ring[i % delay] = (i < dry.Length ? dry[i] : 0) + dull * (.72f + .2f * room);
                wet[i] += back * .25f * room;
            }
        }
        for (var i = 0; i < dry.Length; i++)
            wet[i] += dry[i];
        return wet;
    }

    /// <summary>16 bits. What goes on after the end of a loop begins it.</summary>
    static byte[] Write(float[][] mix, int length, bool isLoop)
    {
        var file = new MemoryStream();
        var writer = new BinaryWriter(file);
        writer.Write("RIFF"u8);
        var frame = mix.Length * 2;
        writer.Write(36 + length * frame);
        writer.Write("WAVEfmt "u8);
        writer.Write(16);
        writer.Write((short)1);
        writer.Write((short)mix.Length);
        writer.Write(Rate);
        writer.Write(Rate * frame);
        writer.Write((short)frame);
        writer.Write((short)16);
        writer.Write("data"u8);
        writer.Write(length * frame);
        for (var i = 0; i < length; i++)
            foreach (var channel in mix)
            {
                var sample = i < channel.Length ? channel[i] : 0;
                for (var late = i + length; isLoop && late < channel.Length; late += length)
                    sample += channel[late];
                writer.Write((short)(MathF.Tanh(sample) * 32000));
            }
        return file.ToArray();
    }
}
