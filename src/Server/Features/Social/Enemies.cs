using Vela.Client;
using Vela.Client.Core;
using Vela.Server.Protocol;
using static Vela.Client.Core.OuterDataType;

namespace Vela.Server;

public partial class Player // its enemies
{
    const string EnemyRecord = DataViewRecordNameDefine.EnemyRecordID;
    const int EnemyId = 0, IsHere = 8, Hatred = 9, LastWronged = 10;

    // Id, name, level, job, sex, power, guild; whether it is here, how much it is hated, since when, and its VIP level.
    [Schema]
    static void DeclareEnemies(ServerSchema schema) => schema.AddRecord(EnemyRecord, OUTER_TYPE_STRING, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD,
        OUTER_TYPE_DWORD, OUTER_TYPE_WIDESTR, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_QWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    /// <summary>One of them is everybody's enemy from the start.</summary>
    [Entering]
    void PrepareEnemies()
    {
        var enemies = Record(EnemyRecord);
        if (!HasClient)
            return;
        for (var row = 0; row < enemies.GetRowCount(); row++)
            enemies.SetInt(row, IsHere, 0);
        var known = Enumerable.Range(0, enemies.GetRowCount()).Select(row => enemies.GetRow(row)!.GetString(EnemyId, "")).ToArray();
        foreach (var player in World.Players.Where(player => player != this && known.Contains(player.Object.Text("Uid"))).ToArray())
            Resent(player, by: 0);
        if (known.Length == 0 && World.Players.FirstOrDefault(ScriptedPlayer.IsRobber) is { } robber)
            Resent(robber, by: 1);
    }

    /// <summary>He may come later than those who can't stand him.</summary>
    [Ready]
    void AnnoyEverybody()
    {
        if (ScriptedPlayer.IsRobber(this))
            foreach (var player in World.Players.ToArray())
                player.PrepareEnemies();
    }

    /// <summary>The player doesn't forget that.</summary>
    void Resent(Player enemy, int by)
    {
        var enemies = Record(EnemyRecord);
        var row = enemies.GetRowCount() - 1;
        while (row >= 0 && enemies.GetRow(row)!.GetString(EnemyId, "") != enemy.Object.Text("Uid"))
            row--;
        var (hatred, since) = row < 0 ? (0, 0) : (enemies.GetRow(row)!.GetInt32(Hatred, 0), enemies.GetRow(row)!.GetInt64(LastWronged, 0));
        if (row >= 0)
            enemies.DeleteRow(row);
        enemies.AddRow([.. enemy.Introduction, 0, 1, hatred + by, by > 0 ? World.Milliseconds / 1000 : since, enemy.Object.Int("VipLevel"), 0]);
    }

    [Deed]
    void MakeEnemy(Victory victory)
    {
        if (victory.Loser is Player { HasClient: true } loser)
            loser.Resent(this, by: 1);
    }
}
