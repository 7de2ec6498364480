/*
 * Counts passed and failed tests with interlocked increments, so that several threads can report
 * at once, and prints each failure immediately.
 */
namespace Vela.Dealer;

sealed class Results
{
    int _passed, _failed;

    public int Passed => _passed;
    public int Failed => _failed;

    public void Pass() => Interlocked.Increment(ref _passed);

    public void Fail(string test, string reason)
    {
        Interlocked.Increment(ref _failed);
        Console.Error.WriteLine($"FAILED {test}\n  {reason.Replace("\n", "\n  ")}\n");
    }
}
