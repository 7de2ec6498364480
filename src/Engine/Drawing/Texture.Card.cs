namespace Vela.Engine;

public partial class Texture
{
    CardTexture? _onCard;
    int _cardVersion = -1;

    /// <summary>
    /// The picture on the graphics card, brought up to date. The lower left corner lies at (0, 0) for the shader:
    /// the rows go to the card from the bottom up.
    /// </summary>
    internal virtual CardTexture OnCard(GraphicsDevice device)
    {
        if (_onCard is not null && _cardVersion == Version && _onCard.IsOn(device))
            return _onCard;
        ProfilerSampler.BeginSample("pictures on their way to the card");
        if (_onCard is null || !_onCard.IsOn(device) || (_onCard.Width, _onCard.Height) != (width, height))
        {
            _onCard?.Dispose();
            _onCard = new(device, PixelKind.Color, Math.Max(width, 1), Math.Max(height, 1));
        }
        var flipped = System.Buffers.ArrayPool<byte>.Shared.Rent(Pixels.Length);
        var row = width * 4;
        for (var y = 0; y < height; y++)
            Pixels.AsSpan((height - 1 - y) * row, row).CopyTo(flipped.AsSpan(y * row));
        _onCard.Write(flipped.AsSpan(0, Pixels.Length), 0, 0, width, height);
        System.Buffers.ArrayPool<byte>.Shared.Return(flipped);
        if (Filter == TextureFilter.Smooth)
            _onCard.MakeSmaller();
        _onCard.Sample(Filter, Repeat);
        _cardVersion = Version;
        ProfilerSampler.EndSample();
        return _onCard;
    }

    protected override void Unloaded()
    {
        _onCard?.Dispose();
        _onCard = null;
    }
}
