/*
 * Walks one QualityQuestion through seven steps and compares Asked after each. The first reason
 * stands while it lasts: Slow isn't replaced by Due, a measurement that isn't slow clears it, and
 * after End a slow one asks again.
 */
using static Vela.Client.QualityQuestion.Reason;

namespace Vela.Client.Tests;

public class QualityQuestionTests
{
    [Test]
    public void ItStaysWhileThePicturesAreSlowAndComesAgainAfterAnAnswer()
    {
        var question = new QualityQuestion();
        var told = new List<QualityQuestion.Reason>();
        void Do(Action step)
        {
            step();
            told.Add(question.Asked);
        }

        Do(() => question.Measure(isSlow: true));
        Do(() => question.Measure(isSlow: true)); // half a minute later, unanswered
        Do(question.FallDue); // the reason stays the first one
        Do(() => question.Measure(isSlow: false));
        Do(question.FallDue);
        Do(question.End); // answered, or switched off
        Do(() => question.Measure(isSlow: true));
        Assert.That(told, Is.EqualTo([Slow, Slow, Slow, None, Due, None, Slow]));
    }
}
