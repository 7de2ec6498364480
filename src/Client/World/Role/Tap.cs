namespace Vela.Client;

/// <summary>A touch into the world, from where it began: a short one that stays there means what lies under it, any other turns the camera.</summary>
readonly struct Tap(Vector2 place)
{
    /// <summary>In pixels and seconds.</summary>
    const float Still = 8, Longest = .4f;

    readonly double _began = Clock.RealTime;

    public bool EndsAt(Vector2 end) => Clock.RealTime - _began < Longest && Vector2.Distance(end, place) < Still;
}
