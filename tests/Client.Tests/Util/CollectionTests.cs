/*
 * Checks containers at the points where callers could be surprised: the key order of DictionaryEx,
 * the reuse of lists by ListPool, and a map read from stored JSON in which one key occurs twice.
 * The pool is reached through static calls, so its test depends on the exact order in which it
 * recycles and fetches.
 */
namespace Vela.Client.Tests.Util;

public class CollectionTests
{
    [Test]
    public void DictionaryExKeepsTheOrderInWhichKeysCame()
    {
        var map = new DictionaryEx<string, int> { { "a", 1 }, { "b", 2 }, { "c", 3 } };
        map.Remove("b");
        map["b"] = 4;
        map["a"] = 5;

        Assert.That(() => map.Add("c", 0), Throws.ArgumentException);
        Assert.That(map.Remove("missing"), Is.False);
        // Removing "b" and setting it again moves it behind "c", while overwriting "a" leaves it
        // in its old place.
        Assert.That(map.mList.Select(key => (key, map[key])), Is.EqualTo(new[] { ("a", 5), ("c", 3), ("b", 4) }));
        Assert.That(map, Has.Count.EqualTo(3));
    }

    [Test]
    public void ListPoolGivesTheLastListBackEmptyWithItsRoom()
    {
        var first = ListPool<DateTime>.Get();
        var second = ListPool<DateTime>.Get();
        first.AddRange(new DateTime[1000]);
        ListPool<DateTime>.Recycle(second);
        ListPool<DateTime>.Recycle(first);
        // Recycling null must pass quietly and add nothing, or the next Get would not return
        // first.
        ListPool<DateTime>.Recycle(null);

        Assert.That(() => ListPool<DateTime>.Recycle(first), Throws.InvalidOperationException);
        Assert.That(ListPool<DateTime>.Get(), Is.SameAs(first).And.Empty);
        Assert.That(first.Capacity, Is.GreaterThanOrEqualTo(1000));
        Assert.That(ListPool<DateTime>.Get(), Is.SameAs(second));
    }

    class MapHolder : Script
    {
        [Authored] public DictionaryOfStringAndInt Weights { get; set; } = new();
    }

    [Test]
    public void AStoredMapAnswersFromItsPairs()
    {
        Classes.Register(typeof(MapHolder).Assembly);
        var json = """
            {"objects":[{"name":"Host","parts":[{"class":"MapHolder","Weights":
                {"m_keyValuePairs":[{"m_key":"a","m_value":1},{"m_key":"a","m_value":2},{"m_key":"b","m_value":3}]}}]}]}
            """u8.ToArray();
        var map = Template.Read(json, (_, _) => null).Get<MapHolder>()!.Weights;

        // A lookup finds the first of the two "a" pairs, yet Count includes both.
        Assert.That((map["a"], map["b"], map.Count), Is.EqualTo((1, 3, 3)));
        map["b"] = 4;
        Assert.That(() => map.Add("a", 5), Throws.ArgumentException);
        Assert.That(() => map["c"], Throws.TypeOf<KeyNotFoundException>());
        Assert.That(map.Remove("a"), Is.True);
        // Remove took only the first "a" pair, so the second one with its 2 now answers.
        Assert.That(map, Is.EqualTo(new Dictionary<string, int> { ["a"] = 2, ["b"] = 4 }));
    }
}
