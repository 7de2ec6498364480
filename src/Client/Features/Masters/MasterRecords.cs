namespace Vela.Client;

/// <summary>A master, a pupil, or somebody who could become one. Of those only what stands before <see cref="offline"/> is known.</summary>
public readonly record struct MAMemberInfoItem(RecordItem Values) : IRecordItem
{
    public string uid => Values.GetString(0, "");
    public string name => Values.GetWideStr(1, "");
    public int lv => Values.GetInt32(2, 0);
    public int job => Values.GetInt32(3, 0);
    public int sex => Values.GetInt32(4, 0);
    public int fight => Values.GetInt32(5, 0);
    public string guildName => Values.GetString(6, "");
    /// <summary>0 while the player is there.</summary>
    public long offline => Values.GetInt64(7, 0);
    public long exp => Values.GetInt64(8, 0);

    /// <summary>Those who are there come first, and then the weaker ones.</summary>
    public static int Compare(MAMemberInfoItem one, MAMemberInfoItem other) =>
        one.offline == 0 != (other.offline == 0) ? one.offline == 0 ? -1 : 1 : one.fight.CompareTo(other.fight);
}

/// <summary>The role's master, by id.</summary>
public sealed class MasterRecordData() : RecordData<string, MAMemberInfoItem>(columns: 9, static values => new(values));

/// <summary>Its pupils, by their ids.</summary>
public sealed class ApprenticRecordData() : RecordData<string, MAMemberInfoItem>(columns: 9, static values => new(values));

/// <summary>Those whom the server found.</summary>
public sealed class MARecommdRecordData() : RecordData<string, MAMemberInfoItem>(columns: 7, static values => new(values));

/// <summary>A task of a pupil: the role's own, or one that its master sees.</summary>
public readonly record struct MATaskItem(RecordItem Values) : IRecordItem
{
    public string uid => Values.GetString(0, "");
    public string name => Values.GetWideStr(1, "");
    public int Task => Values.GetInt32(2, 0);
    public int curProcess => Values.GetInt32(3, 0);
    public int MaxProcess => Values.GetInt32(4, 0);
}

/// <summary>Tasks by their rows in the server's table. As rows move when one comes between them or goes, they are read anew then.</summary>
public sealed class MATaskRecordData() : RecordData<int, MATaskItem>(columns: 5, static values => new(values))
{
    public override int GetKey(GameTable table, int nRow) => nRow;

    public override void OnRecordNewRow(CGameObject obj, GameTable table, int nRow)
    {
        ReadAnew(table);
        if (GetData().TryGetValue(nRow, out var task))
            SendCallBack(RecordMode.ADD, nRow, task);
    }

    public override void OnRecordRemovRow(CGameObject obj, GameTable table, int nRow)
    {
        var isThere = GetData().TryGetValue(nRow, out var gone);
        ReadAnew(table, without: nRow);
        if (isThere)
            SendCallBack(RecordMode.REMOVE, nRow, gone);
    }

    /// <param name="without">A row that is about to go.</param>
    void ReadAnew(GameTable table, int without = -1)
    {
        var tasks = GetData();
        tasks.Clear();
        for (var (row, at) = (0, 0); row < table.GetRowCount(); row++)
            if (row != without)
            {
                if (LoadRowData(out var task, table, row))
                    tasks[at] = task;
                at++;
            }
    }
}

/// <summary>Somebody who asks the role to be the master, or the pupil.</summary>
public readonly record struct MAApplyItem(RecordItem Values) : IRecordItem
{
    public string uid => Values.GetString(0, "");
    public string name => Values.GetWideStr(1, "");
    public int Level => Values.GetInt32(2, 0);
    public int Job => Values.GetInt32(3, 0);
    public int Sex => Values.GetInt32(4, 0);
    public int Power => Values.GetInt32(5, 0);
    public string GuildName => Values.GetWideStr(6, "");
    /// <summary>What the role would become.</summary>
    public MasterAprtcApplyType Type => (MasterAprtcApplyType)Values.GetInt32(7, 0);
}

public sealed class MAApplyRecordData() : RecordData<string, MAApplyItem>(columns: 8, static values => new(values));

/// <summary>How far somebody has come as a teacher.</summary>
public readonly record struct TopTeacher(RecordItem Values) : IRecordItem
{
    public int apprenticeCount => Values.GetInt32(0, 0);
    public int asMasterCount => Values.GetInt32(1, 0);
    public int fightPower => Values.GetInt32(2, 0);
}

public sealed class TopTeacherRecordData() : RecordData<int, TopTeacher>(columns: 3, static values => new(values));
