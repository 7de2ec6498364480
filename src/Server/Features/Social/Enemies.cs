using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // its enemies
{
    const string EnemyRecord = DataViewRecordNameDefine.EnemyRecordID;
    const int EnemyId = 0, EnemyIsHere = 8, Hatred = 9, LastWronged = 10, EnemyVip = 11;

    // Id, name, level, job, sex, power, guild; whether it is here, how much it is hated, since when, and its VIP level.
    [Schema]
    static void DeclareEnemies(ServerSchema schema) => schema.AddRecord(EnemyRecord, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD,
        OUTER_TYPE_DWORD, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    /// <summary>They may have changed while it was away. One of them is everybody's from the start.</summary>
    [Entering(10)]
    void PrepareEnemies()
    {
        if (!HasClient)
            return;
        var enemies = Record(EnemyRecord);
        for (var row = 0; row < enemies.GetRowCount(); row++)
        {
            if (World.PersonById(enemies.GetRow(row)!.GetString(EnemyId, "")) is { } enemy)
                ShowEnemy(row, enemy);
            else
                Set(enemies, row, EnemyIsHere, 0); // nobody has been where that one lives yet
        }
        if (enemies.GetRowCount() == 0 && World.Players.FirstOrDefault(ScriptedPlayer.IsRobber) is { } robber)
            Resent(robber);
    }

    void ShowEnemy(int row, Player enemy)
    {
        var enemies = Record(EnemyRecord);
        foreach (var (column, value) in enemy.Introduction.Index().Skip(1))
            Set(enemies, row, column, value);
        Set(enemies, row, EnemyVip, enemy.Object.Int("VipLevel"));
        Set(enemies, row, EnemyIsHere, enemy.IsOnline ? 1 : 0);
    }

    /// <summary>Those who can't forgive it hear that it came or has gone.</summary>
    [Ready, Leaving]
    void TellEnemies()
    {
        foreach (var other in World.Players.Where(other => other.HasClient && other != this).ToArray())
            if (other.Record(EnemyRecord).FindText(EnemyId, Uid) is >= 0 and var row)
                other.ShowEnemy(row, this);
            else if (ScriptedPlayer.IsRobber(this))
                other.Resent(this);
    }

    /// <summary>The player doesn't forget what the other has done.</summary>
    void Resent(Player enemy)
    {
        var enemies = Record(EnemyRecord);
        var row = enemies.FindText(EnemyId, enemy.Uid);
        if (row < 0)
            row = enemies.AddRow([.. enemy.Introduction, 0, enemy.IsOnline ? 1 : 0, 0, 0L, enemy.Object.Int("VipLevel"), 0]);
        enemies.SetInt(row, Hatred, enemies.GetRow(row)!.GetInt32(Hatred, 0) + 1);
        Set(enemies, row, LastWronged, World.Milliseconds / 1000);
    }

    [Deed]
    void MakeEnemy(Victory victory)
    {
        if (victory.Loser is Player { HasClient: true } loser)
            loser.Resent(this);
    }
}
