/*
 * Cells of this kind convert on reading and change their kind on writing, in contrast to those of
 * ValueList, which throw on a mismatch. The first test reads one cell in four ways and compares
 * the results with a table. The second writes over a cell of another kind and then checks what a
 * clone shares with its source. Lists come from VarList.GetVarList and go back with Collect.
 */
namespace Vela.Client.Tests.Core;

public class VarListTests
{
    /// <summary>
    /// A row holds the kind, the value and what it reads as bool, int, double and text. Halves
    /// round to the even number, 2.5 to 2 and 3.5 to 4, and 1L &lt;&lt; 40 doesn't fit an int and
    /// gives 0.
    /// </summary>
    static readonly object[][] Readings =
    [
        [VarType.VT_STRING, "42", false, 42, 42d, "42"],
        [VarType.VT_STRING, "True", true, 0, 0d, "True"],
        [VarType.VT_F64, 2.5, true, 2, 2.5, "2.5"],
        [VarType.VT_F64, 3.5, true, 4, 3.5, "3.5"],
        [VarType.VT_INT64, 1L << 40, true, 0, (double)(1L << 40), "1099511627776"],
        [VarType.VT_BOOL, true, true, 1, 1d, "True"],
        [VarType.VT_OBJECT, new ObjectID(0, 7), false, 0, 0d, "7"],
    ];

    [TestCaseSource(nameof(Readings))]
    public void CellsReadAsWhateverIsAsked(VarType type, object value, bool flag, int number, double real, string text)
    {
        var cell = new VarData(type, value);
        Assert.That((cell.GetBool(), cell.GetInt32(), cell.GetDouble(), cell.GetString()), Is.EqualTo((flag, number, real, text)));
    }

    [Test]
    public void CellsTakeTheKindOfWhatIsSet()
    {
        var list = VarList.GetVarList();
        byte[] bytes = [1];
        list.AddString("text");
        list.AddUserData(bytes);
        Assert.That(list.SetInt(0, 5) && !list.SetInt(2, 5));
        Assert.That((list.GetType(0), list.GetInt32(0, 0), list.GetInt32(2, 9)), Is.EqualTo((VarType.VT_INT32, 5, 9)));

        var copy = list.Clone();
        // The list keeps the caller's array and sees this change, while the clone took its own
        // bytes before it.
        bytes[0] = 2;
        Assert.That((list.GetUserData(1, null)![0], copy.GetUserData(1, null)![0]), Is.EqualTo(((byte)2, (byte)1)));
        list.Collect();
        copy.Collect();
    }
}
