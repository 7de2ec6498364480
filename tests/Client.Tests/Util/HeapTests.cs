/*
 * Pushes cells into a Heap, validating it after each push, and checks the order in which they come
 * out.
 */
namespace Vela.Client.Tests.Util;

public class HeapTests
{
    static HValue Cell(short x, float key, float cost = 0)
    {
        var cell = new HValue();
        cell.Set(x, 0, cost, key);
        return cell;
    }

    [Test]
    public void TheLowestKeyComesFirstAndOfNearlyEqualKeysTheDearest()
    {
        var heap = new Heap();
        // Cell 4 has the key 3.05 and cell 2 the key 3, which count as nearly equal, so the cost
        // of 7 puts cell 4 first.
        foreach (var cell in (HValue[])[Cell(1, 5), Cell(2, 3, cost: 2), Cell(3, 4), Cell(4, 3.05f, cost: 7), Cell(5, 9), Cell(6, 1)])
        {
            heap.Push(cell);
            Assert.That(heap.Validate(), Is.True);
        }
        var order = new List<int>();
        while (!heap.IsEmpty)
            order.Add(heap.Pop().X);

        Assert.That(order, Is.EqualTo(new[] { 6, 4, 2, 3, 1, 5 }));
        // Pop on an empty heap gives a cell with key zero and does not throw.
        Assert.That(heap.Pop().Key, Is.Zero);
    }
}
