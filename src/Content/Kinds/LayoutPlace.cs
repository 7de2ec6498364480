using System.Text.Json;
using System.Text.Json.Nodes;

namespace Vela.Content.Kinds;

/// <summary>
/// Where an element lies in its parent. <c>anchor</c> takes words: left, center or right, top, middle or bottom, wide and
/// tall for stretched, fill for both. <c>margin</c> (left top right bottom, or across and up, or one for all) is the room
/// to the sides that it holds on to; <c>size</c>, <c>width</c> and <c>height</c> count where it isn't stretched;
/// <c>at</c> moves it, up and right; <c>pivot</c> is the point that it turns and grows around. <c>taller</c> is the share of a
/// screen's further height that it takes, up and down from its middle.
/// </summary>
static class LayoutPlace
{
    public static JsonObject Write(Element element)
    {
        // From 0 to 1 on each axis, below 0 for stretched.
        float across = .5f, up = .5f;
        var at = element.PlaceOf("anchor");
        foreach (var word in element.Take("anchor", "").Split(' ', StringSplitOptions.RemoveEmptyEntries))
            (across, up) = word switch
            {
                "left" => (0, up), "center" => (.5f, up), "right" => (1, up), "wide" => (-1, up),
                "bottom" => (across, 0), "middle" => (across, .5f), "top" => (across, 1), "tall" => (across, -1),
                "fill" => (-1, -1),
                _ => throw new ContentException(at, $"\"{word}\" is no anchor: left center right wide, top middle bottom tall, fill"),
            };
        var marginPlace = element.PlaceOf("margin");
        var margin = element.Take("margin", 0, [0]) switch
        {
            [var all] => [all, all, all, all],
            [var sides, var ends] => [sides, ends, sides, ends],
            { Length: 4 } four => four,
            _ => throw new ContentException(marginPlace, "a margin has 1, 2 or 4 numbers"),
        };
        var size = element.Take("size", 2, [100, 100]);
        size = [element.Take("width", size[0]), element.Take("height", size[1])];
        var moved = element.Take("at", 2, [0, 0]);
        var pivot = element.Take("pivot", 2, [across < 0 ? .5f : across, up < 0 ? .5f : up]);
        var x = Axis(across, size[0], margin[0], margin[2], pivot[0]);
        var y = Axis(up, size[1], margin[3], margin[1], pivot[1]);
        if (element.Take("taller", 0f) is > 0 and var share)
            y = (y.Min - share / 2, y.Max + share / 2, y.Position, y.Size - share * UsualHeight);
        var place = new JsonObject
        {
            ["anchorMin"] = new JsonArray(x.Min, y.Min),
            ["anchorMax"] = new JsonArray(x.Max, y.Max),
            ["pivot"] = new JsonArray(pivot[0], pivot[1]),
            ["anchoredPosition"] = new JsonArray(x.Position + moved[0], y.Position + moved[1]),
            ["sizeDelta"] = new JsonArray(x.Size, y.Size),
        };
        if (element.Attributes.ContainsKey("scale"))
            place["localScale"] = JsonSerializer.SerializeToNode(element.Take("scale", 3, []));
        if (element.Attributes.ContainsKey("turn"))
            place["localRotation"] = new JsonArray(0, 0, element.Take("turn", 0f));
        return place;
    }

    const int UsualHeight = 720;

    /// <summary>One axis; <paramref name="before"/> is the room on the left or below.</summary>
    static (float Min, float Max, float Position, float Size) Axis(float anchor, float size, float before, float after, float pivot) => anchor switch
    {
        < 0 => (0, 1, before - (before + after) * pivot, -before - after),
        0 => (0, 0, before + size * pivot, size),
        1 => (1, 1, -after - size * (1 - pivot), size),
        _ => (anchor, anchor, before - after + size * (pivot - anchor), size),
    };
}
