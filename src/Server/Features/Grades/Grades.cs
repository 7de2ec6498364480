/*
 * Leads a player through numbered grades, each with its own tasks, score and reward. Rise adds a
 * row for each grade reached and accepts its tasks; CountForGrade adds the scores of finished
 * tasks to those rows, and OnTakeGradeReward pays out once a score suffices. Rise runs on entering
 * and after each deed that may fulfil its conditions, so it has to do nothing when they aren't
 * met.
 */
using static Vela.Client.Core.OuterDataType;
using static Vela.Client.CRoleObject;

namespace Vela.Server;

public partial class Player // its rise, grade by grade
{
    const string GradeRecord = DataViewRecordNameDefine.ImmortalGradeRec, Grade = "ImmortalGrade";
    const int GradeScore = 1, GradeTaken = 2, RewardNotEarned = 160052, RewardIsTaken = 631651;

    ImmortalGradeMainData Grades => World.Tables.Get<ImmortalGradeMainData>();

    [Schema]
    static void DeclareGrades(ServerSchema schema) => schema.AddRecord(GradeRecord, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD, OUTER_TYPE_DWORD);

    [Entering]
    void PrepareGrades()
    {
        Record(GradeRecord);
        Rise();
    }

    [Deed] void Rise(Opening opening) => Rise();
    [Deed] void Rise(Growth growth) => Rise();

    /// <summary>The next grade comes with its tasks, once all of the last one are handed in.</summary>
    void Rise()
    {
        if (!IsOpen(AFMFunction.AFM_IMMORTALGRADE))
            return;
        // A grade without a template, such as one before the first in the table, has no tasks to
        // wait for. Setting Grade in the loop moves the condition on, so several grades can follow
        // in one call if their tasks are already done.
        while ((Grades.GetTemplate(Object.Int(Grade), allowNull: true)?.TaskLists.All(task => HasDone(task.TaskId)) ?? true)
            && Grades.GetTemplate(Object.Int(Grade) + 1, allowNull: true) is { } next && Level >= next.ActiveLevel && Object.Int("VipLevel") >= next.ActiveVipLevel)
        {
            Record(GradeRecord).AddRow(next.ID, 0, 0);
            Object.Set(Grade, next.ID);
            foreach (var task in next.TaskLists)
                Accept(task.TaskId);
        }
    }

    [Deed]
    void CountForGrade(TaskDone done)
    {
        var record = Record(GradeRecord);
        // A task that belongs to several grades reached counts for each of them.
        for (var row = 0; row < record.GetRowCount(); row++)
            if (Grades.GetTemplate(record.GetRow(row)!.GetInt32(0, 0), allowNull: true)?.TaskLists.FirstOrDefault(task => task.TaskId == done.Task) is { } task)
                record.SetInt(row, GradeScore, record.GetRow(row)!.GetInt32(GradeScore, 0) + task.Score);
        Rise();
    }

    [Request(CustomHeader.CLIENT_CUSTOMMSG_IMMORTAL_GRADE, ImmGradeC2SMsg.IGM_S2C_TAKE_REWARD)]
    void OnTakeGradeReward(ValueList args)
    {
        var (id, record) = (args.GetInt32(1, 0), Record(GradeRecord));
        if (record.FindRow(id) is not (>= 0 and var row) || Grades.GetTemplate(id, allowNull: true) is not { } grade || record.GetRow(row)!.GetInt32(GradeScore, 0) < grade.RewardScore)
            Notify(RewardNotEarned);
        else if (record.GetRow(row)!.GetInt32(GradeTaken, 0) == 1)
            Notify(RewardIsTaken);
        else
        {
            // Marked before the reward is given, so that a second request finds it taken.
            record.SetInt(row, GradeTaken, 1);
            GiveReward(grade.RewardId, isTold: false);
            SendCustom(CallbackDefine.SERVER_CUSTOMMSG_IMMORTAL_GRADE, (int)ImmGradeS2CMsg.IGM_S2C_TAKE_REWARD, grade.RewardId);
        }
    }
}
