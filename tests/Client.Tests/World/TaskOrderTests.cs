/*
 * Checks that TaskOrder sorts by weight and then by age, and that a new task fills the place a
 * removed one left.
 */
namespace Vela.Client.Tests.World;

public class TaskOrderTests
{
    readonly TaskOrder _order = new();

    [Test]
    public void TheTaskThatFollowsTakesThePlaceOfTheOneThatIsDone()
    {
        foreach (var task in (int[])[1, 2, 3])
            _order.Add(task, weight: 5);
        _order.Add(9, weight: 1);
        Assert.That(_order.Sort(), Is.EqualTo(new[] { 9, 1, 2, 3 }), "the lightest first, and then the oldest");

        _order.Remove(2);
        // Task 4 takes the place of 2, between 1 and 3; 5 finds none free and goes last.
        _order.Add(4, weight: 5);
        _order.Add(5, weight: 5);
        Assert.That(_order.Sort(), Is.EqualTo(new[] { 9, 1, 4, 3, 5 }));
    }
}
