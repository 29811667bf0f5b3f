#pragma once

// Every number that grows with progress is one of these curves: the health of enemies, the price of the next
// level, the dark matter of a boss. Designers pick a kind of curve and its parameters; the rules ask for its
// value at a sector or a level.

#include <cstddef>
#include <cstdint>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/Fields.h"

namespace velmora::balancing {

class BalancingFormula {
public:
    enum class BalancingFormulaType : int32_t {
        Exponential,
        Linear,
        Exponential_StartSector,
        Gen_Exponential,
        Gen_Poly3,
        Gen_Poly2,
        Gen_Linear,
        Gen_Exponential_Legacy,
        StepTable,
        Spline,
        LookupTable,
    };
    struct SamplePoint {
        double X = 0;
        double Y = 0;

        void Fields(auto& f) { f(FIELDS(X, Y)); }
    };
    /// Replaces the curve's value for one input.
    struct ExceptionEntry {
        int32_t Sector = 0;
        double Value = 0;

        void Fields(auto& f) { f(FIELDS(Sector, Value)); }
    };

    BalancingFormulaType FormulaType = BalancingFormulaType::Exponential;
    double A = 0;  // factor, intercept or spline exponent
    double B = 0;  // base or slope
    double C = 0;  // how much later an Exponential_StartSector starts to grow
    std::vector<SamplePoint> SamplePoints;
    std::vector<double> Coefficients;
    std::vector<double> LookupData;
    std::vector<ExceptionEntry> serializedExceptions;

    void Fields(auto& f) {
        f(FIELDS(FormulaType, A, B, C, SamplePoints, Coefficients, LookupData, serializedExceptions));
    }
    void OnLoaded() { UpdateExceptionLookup(); }

    double CalculateValue(int32_t input) const;
    /// The next higher input that has a sample point; the input itself when there is none.
    int32_t GetNextValueChange(int32_t input) const;

    /// Must be called after serializedExceptions was changed. Of several for one input the first counts.
    void UpdateExceptionLookup();

    int GetCoefficientCount() const;
    bool SupportsSamplePoints() const;
    void SetLookupData(std::vector<double> data);
    void SetStepTableData(const std::vector<std::pair<int32_t, double>>& steps);

private:
    double Step(double limit) const;
    double Spline(double x) const;
    double SplineSegment(size_t index, double x) const;
    void ClearExceptions();

    std::unordered_map<int32_t, double> exceptions;
};

}  // namespace velmora::balancing
